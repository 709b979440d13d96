using System.Security.Cryptography;
using System.Text.Json;
using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>
/// The texts that the game and its stand-in services share to recognise each other. They are made up at the first use and
/// kept in a file that both read.
/// </summary>
internal static class DevelopmentSecrets
{
    public const string GameServer = "GameServerIntegrityText";

    private const string Letters = "abcdefghijklmnopqrstuvwxyz";
    private const int Length = 5;

    private static string FilePath => Path.Combine(Device.PersistentDataPath, "development-secrets.json");

    public static string Get(string name)
    {
        Directory.CreateDirectory(Device.PersistentDataPath);
        using var file = OpenAlone();
        var secrets = Read(file);
        if (!secrets.TryGetValue(name, out var secret))
        {
            secrets[name] = secret = RandomNumberGenerator.GetString(Letters, Length);
            file.SetLength(0);
            JsonSerializer.Serialize(file, secrets);
        }

        return secret;
    }

    private static Dictionary<string, string> Read(FileStream file)
    {
        try
        {
            return file.Length == 0 ? [] : JsonSerializer.Deserialize<Dictionary<string, string>>(file) ?? [];
        }
        catch (JsonException error)
        {
            throw new UserErrorException($"The file {file.Name} is damaged. Delete it: a new one is made at the next start.", error);
        }
    }

    /// <summary>Game and services may start at the same moment; the later one has to find what the other made up.</summary>
    private static FileStream OpenAlone()
    {
        var options = new FileStreamOptions { Mode = FileMode.OpenOrCreate, Access = FileAccess.ReadWrite, Share = FileShare.None };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        FileStream? file = null;
        return SpinWait.SpinUntil(() => (file = TryOpen(options)) != null, TimeSpan.FromSeconds(5))
            ? file!
            : throw new UserErrorException($"The file {FilePath} cannot be opened. Another program holds it.");
    }

    private static FileStream? TryOpen(FileStreamOptions options)
    {
        try
        {
            return new FileStream(FilePath, options);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
