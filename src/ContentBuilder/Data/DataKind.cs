using System.Security.Cryptography;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Data;

/// <summary>The game's databases and options. They refer to each other, so a change in one file reads them all again.</summary>
public sealed class DataKind : ContentKind
{
    public override string Folder => "data";

    public override void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache)
    {
        if (files.Count == 0)
        {
            return;
        }

        foreach (var (name, data) in cache.Get(files[0], Fingerprint(files), () => Convert(files)))
        {
            bundle.Add(name, data);
        }
    }

    private static (string, byte[])[] Convert(IReadOnlyList<SourceFile> files)
    {
        var draft = DataCompiler.Compile(files);
        BattlePower.Rate(draft.Content);
        foreach (var database in draft.Content.Databases)
        {
            database.PrepareForExport(isReleaseExport: false);
        }

        return [.. ServedContent.Pack(draft.Content, draft.Environment, draft.Availability)];
    }

    // What the records look like decides about the bytes as much as the files do.
    private static string Fingerprint(IReadOnlyList<SourceFile> files)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(GameContent).Module.ModuleVersionId.ToByteArray());
        hash.AppendData(typeof(DataKind).Module.ModuleVersionId.ToByteArray());
        foreach (var file in files)
        {
            hash.AppendData(System.Text.Encoding.UTF8.GetBytes($"\n{file.Name}\n"));
            hash.AppendData(file.Bytes);
        }

        return "data " + System.Convert.ToHexStringLower(hash.GetHashAndReset());
    }
}
