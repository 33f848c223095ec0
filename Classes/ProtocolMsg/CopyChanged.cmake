# Copies what has changed, so that only files that use a changed message are compiled again.
file(GLOB_RECURSE files RELATIVE ${FROM} ${FROM}/*.pb.*)
foreach(file ${files})
  get_filename_component(folder ${TO}/${file} DIRECTORY)
  file(MAKE_DIRECTORY ${folder})
  file(COPY_FILE ${FROM}/${file} ${TO}/${file} ONLY_IF_DIFFERENT)
endforeach()
