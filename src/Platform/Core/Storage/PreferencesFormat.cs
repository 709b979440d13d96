using System.Text.Json;
using System.Text.Json.Nodes;
using Ombrel.Polyfill;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.Utilities;

/// <summary>A preference file is plain JSON, or "ONET" and the same text encrypted with the installation's key.</summary>
internal sealed class PreferencesFormat(IDirectory persistent, bool encrypt)
{
    private const string Purpose = "preferences";

    // A name that stands there twice would only be noticed by who looks up a value.
    private static readonly JsonDocumentOptions Reading = new() { AllowDuplicateProperties = false };

    private static ReadOnlySpan<byte> Header => "ONET"u8;

    public JsonObject Read(ReadOnlySpan<byte> file)
    {
        var text = encrypt && file.StartsWith(Header) ? AesFile.Decrypt(file[Header.Length..], GetKey()) : file.ToArray();
        using var reader = new StreamReader(new MemoryStream(text), EncodingPolyfill.UTF8NoBom);
        return JsonNode.Parse(reader.ReadToEnd(), documentOptions: Reading) as JsonObject ?? throw new InvalidDataException("It holds no values.");
    }

    public byte[] Write(JsonObject document)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(document, JsonDefaults.Options);
        if (!encrypt)
        {
            return text;
        }

        using var file = new MemoryStream();
        file.Write(Header);
        AesFile.Encrypt(file, GetKey(), text);
        return file.ToArray();
    }

    private byte[] GetKey() => InstallationKey.Derive(persistent, Purpose);
}
