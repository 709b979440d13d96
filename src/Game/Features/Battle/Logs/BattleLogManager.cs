/*
 * Owns the logs of one battle from construction to Dispose. The constructor registers the event
 * bus, hands it to the battle and then to the logs that need it. Dispose writes the texts to disk,
 * empties the logs and only then takes the bus away again. The logs for testers exist only if
 * AreLogsEnabled was set when the manager was built; changing it later does nothing to this
 * battle.
 */
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Writes down the battle that has just started. Every battle has a replay text; the other logs are for testers.</summary>
public sealed class BattleLogManager : IManager
{
    private const string Folder = "BattleLogs";

    private readonly BattleManager _battle = ApplicationFacade.GetManager<BattleManager>();

    public BattleLogManager()
    {
        var eventBus = _battle.Logs = ApplicationFacade.RegisterEventBus<BattleLogsEventBus>();
        Replay = new BattleReplayLog(_battle, eventBus);
        if (AreLogsEnabled)
        {
            BattleInitialization = new BattleInitializationLog(_battle);
            CombatLog = new BattleCombatLog(_battle, eventBus);
            BattleSummary = new BattleSummaryLog(_battle, eventBus);
            DebugLog = new BattleDebugLog(eventBus);
        }
    }

    /// <summary>Gives the battle screen a button for the logs, and keeps them in the data folder.</summary>
    public static bool AreLogsEnabled { get; set; }

    public BattleReplayLog Replay { get; }

    public BattleInitializationLog? BattleInitialization { get; }

    public BattleCombatLog? CombatLog { get; }

    public BattleSummaryLog? BattleSummary { get; }

    public BattleDebugLog? DebugLog { get; }

    public void Update()
    {
    }

    public void Dispose()
    {
        // Has to come before the Clear calls, as the files are written from what the logs still
        // hold.
        SaveLogsOnDisk();
        Replay.Clear();
        CombatLog?.Clear();
        BattleSummary?.Clear();
        DebugLog?.Clear();
        _battle.Logs = null;
        ApplicationFacade.UnregisterEventBus<BattleLogsEventBus>();
    }

    /// <summary>A full disk must not keep the player in the battle.</summary>
    private void SaveLogsOnDisk()
    {
        // A missing combat log means that logs were off at construction, so not even the replay is
        // written.
        if (CombatLog == null)
        {
            return;
        }

        var now = FrameTime.Provider.GetLocalNow();
        var folder = Path.Combine(Device.PersistentDataPath, Folder, $"{now:yyyy-MM-dd}", $"{now:HH-mm-ss}");
        try
        {
            // Makes the folders of the day and the time as well, and does nothing if they exist.
            Directory.CreateDirectory(folder);
            Save("initialization.txt", BattleInitialization?.Text);
            Save("combat.txt", CombatLog.Text);
            Save("summary.txt", BattleSummary?.Text);
            Save("debug.txt", DebugLog?.Text);
            Save("replay.replay", Replay.Text);
            if (ApplicationFacade.TryGetManager<AuthorityManager>(out var authority))
            {
                Save("recording.txt", authority.GetRecording());
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The logs of the battle could not be saved in {folder}", error);
        }

        // A null text gives an empty file. A failure here skips the files that follow, while those
        // already written stay.
        void Save(string name, string? log) => File.WriteAllText(Path.Combine(folder, name), log);
    }
}
