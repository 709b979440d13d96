using System.Security.Cryptography;
using System.Text.Json;
using Kelvar.Engine;
using OmbrelNet.Authentication;

namespace Kelvar.Desktop.Services;

/// <summary>
/// The texts by which the game and its stand-in services recognise each other, made up at their first use. They are kept in the folder that
/// all games of a user have in common, whichever data each of them plays with, and once more in the data folder, which may move to another
/// machine.
/// </summary>
internal sealed class DevelopmentSecrets(string sharedFolder, string dataFolder)
{
    public const string GameServer = "GameServerIntegrityText";

    private const string FileName = "development-secrets.json";
    private const string Letters = "abcdefghijklmnopqrstuvwxyz";

    /// <summary>The protocol takes no longer text for its signatures.</summary>
    private const int LengthForServer = 5;
    private const int LengthForTestUsers = 32;

    public static DevelopmentSecrets Current => new(Device.SharedDataPath, Device.PersistentDataPath);

    /// <summary>Signs what is sent to the game server, which may have another data folder than the game.</summary>
    public string ForServer => Get(GameServer, LengthForServer, sharedFolder, dataFolder);

    /// <summary>Proves who the made-up users are. The accounts remember it, so that of the data folder counts.</summary>
    public string ForTestUsers => Get(TestUserProof.SecretKey, LengthForTestUsers, dataFolder, sharedFolder);

    private string Get(string name, int length, params string[] folders)
    {
        var isShared = IsWritable(sharedFolder);
        if (!isShared)
        {
            AtomicFile.ExpectWritable(dataFolder);
        }

        using var turn = WaitForTurn(Path.Combine(isShared ? sharedFolder : dataFolder, FileName));
        var copies = folders.Distinct().Where(IsWritable).Select(folder => Path.Combine(folder, FileName)).ToDictionary(path => path, Read);
        var secret = copies.Values.Select(copy => copy.GetValueOrDefault(name)).FirstOrDefault(known => !string.IsNullOrEmpty(known))
            ?? RandomNumberGenerator.GetString(Letters, length);
        foreach (var (path, copy) in copies.Where(copy => string.IsNullOrEmpty(copy.Value.GetValueOrDefault(name))))
        {
            copy[name] = secret;
            var content = JsonSerializer.SerializeToUtf8Bytes(copy);
            AtomicFile.Write(path, file => file.Write(content));
            SpareCopy.Keep(path, content);
        }

        return secret;
    }

    private static bool IsWritable(string folder)
    {
        try
        {
            AtomicFile.ExpectWritable(folder);
            return true;
        }
        catch (UserErrorException)
        {
            return false;
        }
    }

    /// <summary>A file that can't be read for the moment must not be made anew: the made-up users would be locked out.</summary>
    private static Dictionary<string, string> Read(string path)
    {
        if (File.Exists(path + SpareCopy.Extension))
        {
            SpareCopy.Mend(path, static content => Parse(content) != null);
        }

        return File.Exists(path) ? Parse(HeldFile.WaitFor(() => File.ReadAllBytes(path))) ?? [] : [];
    }

    private static Dictionary<string, string>? Parse(byte[] content)
    {
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(content);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Game and services may start at the same moment; the later one has to find what the other made up.</summary>
    private static FileStream WaitForTurn(string path)
    {
        FileStream? file = null;
        return SpinWait.SpinUntil(() => (file = TryLock(path)) != null, TimeSpan.FromSeconds(5))
            ? file!
            : throw new UserErrorException(Device.Say(
                $"The file {path} is held by another program: end that one first.",
                $"Ein anderes Programm hält die Datei {path} fest: Beende es zuerst."));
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
