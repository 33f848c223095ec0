/*
 * Builds zip archives in memory for the tests, with contents stored uncompressed and, where
 * wanted, with false sizes, checksums and file modes. The constructor adds the entries in order:
 * the file goes to one string and its index record, with the offset of the file, to another.
 * bytes() then joins the two and closes them with the end record, without changing the object.
 */
#pragma once
#include <cstdint>
#include <string>
#include <vector>

// An archive of uncompressed entries, also with what no honest packer writes.
class ZipArchive {
  public:
    struct Entry {
        std::string name, content;
        uint32_t mode = 0;        // of the file system it came from: 0120000 is a link
        // Added to the unpacked size alone, while the stored size stays true.
        uint32_t wrongBytes = 0;  // more than there are
        // Mixed into the checksum by exclusive or: 0 leaves it right, another value spoils it.
        uint32_t wrongChecksum = 0;
    };

    ZipArchive(std::vector<Entry> entries) {
        for (const Entry& entry : entries) add(entry);
    }
    std::string bytes() const {
        std::string end;
        number(end, 0x06054b50, 4);
        number(end, 0, 4);
        number(end, count_, 2);
        number(end, count_, 2);
        number(end, index_.size(), 4);
        // The index follows the files directly, so their length is also its offset.
        number(end, files_.size(), 4);
        number(end, 0, 2);
        return files_ + index_ + end;
    }

  private:
    // Lowest byte first, as the format wants it: 0x0314 in two bytes becomes 14 03. Higher bytes
    // that don't fit are dropped.
    static void number(std::string& text, uint64_t value, int bytes) {
        for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value & 0xFF);
    }
    // The CRC-32 of the zip format, worked out bit by bit and without a table.
    static uint32_t checksum(const std::string& content) {
        uint32_t sum = 0xFFFFFFFF;
        for (char letter : content) {
            // A char may be signed; without the cast a byte above 127 would flip the upper bits of
            // the sum too.
            sum ^= static_cast<uint8_t>(letter);
            for (int bit = 0; bit < 8; ++bit) sum = (sum >> 1) ^ (sum & 1 ? 0xEDB88320 : 0);
        }
        return ~sum;
    }
    void add(const Entry& entry) {
        // These fields stand in the same order in the file's own header and in its index record,
        // so they are built once and a false value appears in both.
        std::string common;
        number(common, 10, 2);
        number(common, 0, 2 + 2 + 4);  // no flags, not compressed, no date
        number(common, checksum(entry.content) ^ entry.wrongChecksum, 4);
        number(common, entry.content.size(), 4);
        number(common, entry.content.size() + entry.wrongBytes, 4);
        number(common, entry.name.size(), 2);
        number(common, 0, 2);
        // Taken before the header is appended, since the index must point to the header's start.
        size_t offset = files_.size();
        number(files_, 0x04034b50, 4);
        files_ += common + entry.name + entry.content;
        number(index_, 0x02014b50, 4);
        // The upper byte, 3, marks the entry as made on Unix, which gives the mode below its
        // meaning.
        number(index_, 0x0314, 2);
        index_ += common;
        number(index_, 0, 2 + 2 + 2);
        // The upper half of the attributes holds the Unix mode: 0120777 becomes 0xA1FF0000.
        number(index_, static_cast<uint64_t>(entry.mode) << 16, 4);
        number(index_, offset, 4);
        index_ += entry.name;
        ++count_;
    }

    std::string files_, index_;
    size_t count_ = 0;
};
