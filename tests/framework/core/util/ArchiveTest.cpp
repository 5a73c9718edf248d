/*
 * Reads packed archives back through libzip, compares digests with known values and checks that
 * scrambling twice with one key restores the text.
 */
#include <gtest/gtest.h>
#include <zip.h>

#include "framework/core/util/Crypto.h"
#include "framework/core/util/Packer.h"

namespace Halvik {
namespace {

// Unpacks the archive and returns "name=content;" for each entry.
std::string Unpacked(const std::string& archive) {
  // The 0 leaves the memory with the caller, so the archive has to outlive the zip handle.
  zip_source_t* source = zip_source_buffer_create(archive.data(), archive.size(), 0, nullptr);
  // The flag adds strict consistency checks, so a sloppy archive fails to open. On success the
  // handle takes over the source, which is why it is freed by hand only on failure.
  zip_t* zip = zip_open_from_source(source, ZIP_CHECKCONS, nullptr);
  if (zip == nullptr) {
    zip_source_free(source);
    return "no archive";
  }
  std::string text;
  for (zip_uint64_t index = 0; index < static_cast<zip_uint64_t>(zip_get_num_entries(zip, 0)); ++index) {
    zip_stat_t facts;
    zip_stat_index(zip, index, 0, &facts);
    std::string content(facts.size, 0);
    zip_file_t* file = zip_fopen_index(zip, index, 0);
    zip_fread(file, content.data(), content.size());
    zip_fclose(file);
    text += std::string(facts.name) + "=" + content + ";";
  }
  zip_close(zip);
  return text;
}

TEST(PackerTest, CreatesValidArchives) {
  const std::string log(100'000, 'x');
  const std::string archive = Packer::CreateZip("log.txt", log);
  EXPECT_EQ(Unpacked(archive), "log.txt=" + log + ";");
  // 100,000 equal characters must shrink below 1,000 bytes, which shows that the default level
  // compresses.
  EXPECT_LT(archive.size(), 1000u);

  const Packer::Entry entries[] = {{"b/ż.txt", "one"}, {"a", ""}};
  for (CompressionLevel level : {CompressionLevel::Fastest, CompressionLevel::NoCompression}) {
    EXPECT_EQ(Unpacked(Packer::CreateZip(entries, level)), "b/ż.txt=one;a=;");
  }
  // No entries still make a readable archive, or else the result would be "no archive". An empty
  // entry name, however, gives no bytes at all.
  EXPECT_EQ(Unpacked(Packer::CreateZip({})), "");
  EXPECT_EQ(Packer::CreateZip("", "text"), "");
}

TEST(CryptoTest, MatchesKnownDigests) {
  EXPECT_EQ(Crypto::GenerateMd5(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Crypto::GenerateMd5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(Crypto::GenerateSha1("abc"), "a9993e364706816aba3e25717850c26c9cd0d89d");

  const Crypto::Md5 md5 = Crypto::GenerateMd5ByteArray("abc");
  const std::string_view bytes(reinterpret_cast<const char*>(md5.data()), md5.size());
  EXPECT_TRUE(Crypto::IsMd5Matching(bytes, "abc"));
  EXPECT_FALSE(Crypto::IsMd5Matching(bytes, "abd"));
  // One byte short, so a comparison has to take the length into account.
  EXPECT_FALSE(Crypto::IsMd5Matching(bytes.substr(1), "abc"));
}

TEST(CryptoTest, EncryptDecryptIsSymmetric) {
  for (const std::uint8_t key : {1, 90, 255}) {
    const std::string scrambled = Crypto::EncryptDecrypt("secret", key);
    EXPECT_NE(scrambled, "secret");
    EXPECT_EQ(Crypto::EncryptDecrypt(scrambled, key), "secret");
  }
  EXPECT_THROW(Crypto::EncryptDecrypt("secret", 0), std::invalid_argument);
}

}  // namespace
}  // namespace Halvik
