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
        AtomicFile.ExpectWritable(Device.PersistentDataPath);
        using var turn = WaitForTurn();
        var secrets = Read();
        if (!secrets.TryGetValue(name, out var secret) || string.IsNullOrEmpty(secret))
        {
            secrets[name] = secret = RandomNumberGenerator.GetString(Letters, Length);
            AtomicFile.Write(FilePath, file => JsonSerializer.Serialize(file, secrets));
        }

        return secret;
    }

    /// <summary>Nothing depends on the old texts, so a damaged file is simply made anew.</summary>
    private static Dictionary<string, string> Read()
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(FilePath)) ?? [];
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    /// <summary>Game and services may start at the same moment; the later one has to find what the other made up.</summary>
    private static FileStream WaitForTurn()
    {
        FileStream? file = null;
        return SpinWait.SpinUntil(() => (file = TryLock()) != null, TimeSpan.FromSeconds(5))
            ? file!
            : throw new UserErrorException($"The file {FilePath} is held by another program: end that one first.");
    }

    private static FileStream? TryLock()
    {
        try
        {
            return new FileStream(FilePath + ".lock", FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }
}
