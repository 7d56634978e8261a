#:property PublishAot=false
// Signs a Mac program as a whole, without a certificate: "dotnet run .ci/seal.cs Gridwise.app".
// .NET only signs the executable. A Mac then misses the checksums of the other files, and calls a downloaded program damaged.
using System.Security.Cryptography;
using System.Xml.Linq;
using static System.Buffers.Binary.BinaryPrimitives;

const int Sum = SHA256.HashSizeInBytes;
var contents = Path.Combine(args[0], "Contents");
var executable = Path.Combine(contents, "MacOS", Path.GetFileNameWithoutExtension(args[0]));
var info = Path.Combine(contents, "Info.plist");

// List the checksums of all files but two. Those of Info.plist and of the executable are in the executable's own signature.
var list = Path.Combine(Directory.CreateDirectory(Path.Combine(contents, "_CodeSignature")).FullName, "CodeResources");
File.Delete(list);
var sums = Directory
    .GetFiles(contents, "*", SearchOption.AllDirectories)
    .Where(file => file != executable && file != info)
    .Order(StringComparer.Ordinal)
    .Select(file => (Path.GetRelativePath(contents, file), Group(("hash2", new XElement("data", Convert.ToBase64String(SumOf(file)))))));
var omitted = Group(("omit", new XElement("true")), ("weight", new XElement("real", 10)));
var rules = Group(("^.*", new XElement("true")), (@"^Info\.plist$", omitted), (@"^(.*/)?\.DS_Store$", omitted));

// Only very old systems read the first and the third part.
var parts = Group(("files", Group()), ("files2", Group([.. sums])), ("rules", Group()), ("rules2", rules));
File.WriteAllText(list, $"<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n{new XElement("plist", new XAttribute("version", "1.0"), parts)}\n");

// The executable begins with commands. Find the one for the signature, and the one for the segment that ends with it.
var code = File.ReadAllBytes(executable);
var (segment, signature, end) = (0, 0, 32);
for (var commands = Little(16); commands > 0; commands--)
{
    if (Little(end) == 0x19 && code.AsSpan(end + 8).StartsWith("__LINKEDIT"u8))
        segment = end;
    if (Little(end) == 0x1d)
        signature = end;
    end += Little(end + 4);
}
var blobs = Little(signature + 8);
var directory = blobs + Big(blobs + 16);

// The signature has a checksum for each page of code. Before the first, there may be others, counted backwards: 1 is Info.plist, 3 is the list.
var (others, pages) = (Big(directory + 24), directory + Big(directory + 16));
var more = Math.Max(0, 3 - others) * Sum;
code = [.. code[..(pages - others * Sum)], .. new byte[more], .. code[(pages - others * Sum)..]];
pages += more;
SumOf(info).CopyTo(code, pages - Sum);
SumOf(list).CopyTo(code, pages - 3 * Sum);

// Everything behind them has moved, and what contains them has grown.
AddBig(directory + 24, more / Sum);
AddBig(directory + 16, more);
AddBig(directory + 4, more);
AddBig(blobs + 4, more);
for (var blob = 1; blob < Big(blobs + 8); blob++)
    AddBig(blobs + 16 + 8 * blob, more);
WriteInt32LittleEndian(code.AsSpan(signature + 12), Little(signature + 12) + more);
var length = ReadInt64LittleEndian(code.AsSpan(segment + 48)) + more;
WriteInt64LittleEndian(code.AsSpan(segment + 48), length);
WriteInt64LittleEndian(code.AsSpan(segment + 32), (length + 0x3fff) & ~0x3fff);

// That has changed the commands, so renew the checksums of their pages.
var page = 1 << code[directory + 39];
for (var start = 0; start < end; start += page)
    SHA256.HashData(code.AsSpan(start, page)).CopyTo(code, pages + start / page * Sum);
File.WriteAllBytes(executable, code);

int Little(int at) => ReadInt32LittleEndian(code.AsSpan(at));
int Big(int at) => ReadInt32BigEndian(code.AsSpan(at));
void AddBig(int at, int more) => WriteInt32BigEndian(code.AsSpan(at), Big(at) + more);
static byte[] SumOf(string file) => SHA256.HashData(File.ReadAllBytes(file));
static XElement Group(params (string Key, XElement Value)[] entries) =>
    new("dict", entries.SelectMany(entry => new[] { new XElement("key", entry.Key), entry.Value }));
