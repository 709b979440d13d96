using System.Security.Cryptography;
using System.Text.Json;
using Kelvar.Engine;

namespace Kelvar.Desktop.Services;

/// <summary>
/// The texts that the game and its stand-in services share to recognise each other. They are made up at the first use and
/// kept in a file that both read, also when each has a data folder of its own.
/// </summary>
internal static class DevelopmentSecrets
{
    public const string GameServer = "GameServerIntegrityText";

    private const string Letters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>The protocol takes no longer text for its signatures.</summary>
    private const int UsualLength = 5;

    /// <param name="length">Of a text that is made up now.</param>
    public static string Get(string name, int length = UsualLength)
    {
        var path = Path.Combine(FindFolder(), "development-secrets.json");
        using var turn = WaitForTurn(path);
        var secrets = Read(path);
        if (!secrets.TryGetValue(name, out var secret) || string.IsNullOrEmpty(secret))
        {
            secrets[name] = secret = RandomNumberGenerator.GetString(Letters, length);
            AtomicFile.Write(path, file => JsonSerializer.Serialize(file, secrets));
        }

        return secret;
    }

    /// <summary>Where the common folder is closed, a game and the services that it brings along still have its data folder in common.</summary>
    private static string FindFolder()
    {
        try
        {
            AtomicFile.ExpectWritable(Device.SharedDataPath);
            return Device.SharedDataPath;
        }
        catch (UserErrorException)
        {
            AtomicFile.ExpectWritable(Device.PersistentDataPath);
            return Device.PersistentDataPath;
        }
    }

    /// <summary>Nothing depends on the old texts, so a damaged file is simply made anew.</summary>
    private static Dictionary<string, string> Read(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path)) ?? [];
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    /// <summary>Game and services may start at the same moment; the later one has to find what the other made up.</summary>
    private static FileStream WaitForTurn(string path)
    {
        FileStream? file = null;
        return SpinWait.SpinUntil(() => (file = TryLock(path)) != null, TimeSpan.FromSeconds(5))
            ? file!
            : throw new UserErrorException($"The file {path} is held by another program: end that one first.");
    }

    private static FileStream? TryLock(string path)
    {
        try
        {
            return new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
