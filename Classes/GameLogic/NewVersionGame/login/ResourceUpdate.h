#pragma once
#include <atomic>
#include <string>
#include <thread>

// Fetches an archive of newer resources and puts its files into a folder, on a thread of its own. Either all
// of them arrive there or none does.
class ResourceUpdate {
  public:
    enum class Result { working, done, noConnection, damaged, noRoom };

    // `size` is what the server has announced, 0 when it hasn't.
    ResourceUpdate(std::string url, std::string folder, double size);
    ~ResourceUpdate();  // gives up what is not done

    Result result() const { return result_; }
    double downloadedBytes() const { return downloaded_; }
    double totalBytes() const { return total_; }  // 0 until known
    int percent() const;

    // Of the file at the address; 0 when nobody says so within a few seconds.
    static double getFileSize(const std::string& url);
    static bool isAnyWorking();

  private:
    void downloadAndUncompress();
    Result download();
    void onProgress(double downloaded, double total);

    std::string url_, folder_, archive_;
    double size_;
    std::atomic<double> downloaded_ = 0, total_ = 0;
    std::atomic<Result> result_ = Result::working;
    std::atomic<bool> givenUp_ = false;
    std::thread worker_;
};
