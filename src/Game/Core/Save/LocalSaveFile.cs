using System.Text.Json;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the game itself remembers on this device. Whoever changes a value saves the whole file.</summary>
public sealed class LocalSaveFile : IResource
{
    public const string FileName = "player_local.save";

    /// <summary>The languages that the game speaks.</summary>
    public static readonly IReadOnlyList<Language> SupportedLanguages =
        [Language.English, Language.French, Language.Italian, Language.German, Language.Spanish, Language.Portuguese];

    public List<string>? DailyQuestMissionIds { get; set; }

    public List<string>? HourlyQuestMissionIds { get; set; }

    public List<string>? EventQuestMissionIds { get; set; }

    /// <summary>The end of each quest that the player has seen. One that is missing, or ends at another time, counts as new.</summary>
    public Dictionary<string, long> QuestEndTimestampDict { get; set; } = [];

    public Language OverrideLocalization { get; set; } = Language.English;

    /// <summary>By the key of the content database.</summary>
    public Dictionary<string, DbHash> DatabaseHashCache { get; set; } = [];

    public bool HasSeenQuestsUnlock { get; set; }

    /// <summary>Dragons with stars to win, of which the player was asked once whether they shouldn't learn before one that has all of its own.</summary>
    public List<string> PupilsAskedAbout { get; set; } = [];

    public Protege? Protege { get; set; }

    public ToldStar? ToldStar { get; set; }

    /// <summary>The dragon that the player last left at home although he was advised to take it into a team that does well.</summary>
    public string? LeftAtHome { get; set; }

    /// <summary>The level of each account that was celebrated last.</summary>
    public Dictionary<long, int> CelebratedLevels { get; set; } = [];

    public MissionsStorage MissionsStorage { get; set; } = new();

    private static string DefaultPath => Path.Combine(Device.PersistentDataPath, FileName);

    /// <summary>Loads the file, or begins a new one when it is missing or unreadable.</summary>
    public static LocalSaveFile LoadGame(string? path = null)
    {
        path ??= DefaultPath;
        if (!File.Exists(path))
        {
            return new LocalSaveFile();
        }

        try
        {
            var saveFile = JsonSerializer.Deserialize<LocalSaveFile>(HeldFile.WaitFor(() => File.ReadAllText(path))) ?? new LocalSaveFile();
            EnsureSaveIsValid(saveFile);
            return saveFile;
        }
        catch (JsonException error)
        {
            Log.Warning($"The save file {path} cannot be read and begins anew: {error.Message}");
            return new LocalSaveFile();
        }
    }

    /// <summary>Writes the file. Whatever happens meanwhile, it holds the old content or the new one.</summary>
    public void Save(string? path = null) => AtomicFile.TryWriteText(path ?? DefaultPath, JsonSerializer.Serialize(this));

    /// <summary>Forgets everything but the lists of mission ids. Nothing is written.</summary>
    public void Reset()
    {
        OverrideLocalization = Language.English;
        DatabaseHashCache = [];
        MissionsStorage = new MissionsStorage();
        HasSeenQuestsUnlock = false;
        PupilsAskedAbout = [];
        (Protege, ToldStar) = (null, null);
        LeftAtHome = null;
        CelebratedLevels = [];
        QuestEndTimestampDict = [];
    }

    /// <summary>The file may say "null" where the game relies on a value.</summary>
    private static void EnsureSaveIsValid(LocalSaveFile saveFile)
    {
        if (!SupportedLanguages.Contains(saveFile.OverrideLocalization))
        {
            saveFile.OverrideLocalization = Language.English;
        }

        saveFile.QuestEndTimestampDict ??= [];
        saveFile.DatabaseHashCache ??= [];
        saveFile.PupilsAskedAbout ??= [];
        saveFile.CelebratedLevels ??= [];
        saveFile.MissionsStorage ??= new MissionsStorage();
        saveFile.MissionsStorage.CurrentPlayerMissions ??= [];
    }
}
