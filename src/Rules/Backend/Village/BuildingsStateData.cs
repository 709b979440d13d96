using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>The buildings of the village, and the workers that upgrade them.</summary>
public sealed class BuildingsStateData
{
    private List<LevelPair> _levels = [];
    private Dictionary<BuildingType, int>? _levelOf;

    [SfcParameter("wak")] public List<Assignment> WorkAssignments { get; set; } = [];

    [SfcParameter("bld")]
    public List<LevelPair> BuildingsLevelsEntryPoint
    {
        get => _levels;
        set => (_levels, _levelOf) = (value, null);
    }

    public IReadOnlyDictionary<BuildingType, int> BuildingsLevels =>
        _levelOf is { Count: > 0 } known ? known : _levelOf = _levels.DistinctBy(pair => pair.Building).ToDictionary(pair => (BuildingType)pair.Building, pair => pair.Level);

    public bool GetBuildingUnlocked(BuildingType building) => BuildingsLevels.GetValueOrDefault(building) > 0;

    public bool IsBuildingNewlyUpgraded(BuildingType type) => Find(type)?.NewUpgrade ?? false;

    public bool IsBuildingNewlyUnlocked(BuildingType type) => Find(type)?.NewUnlock ?? false;

    public void NoteUpgradeSeen(BuildingType type) => Find(type)?.NewUpgrade = false;

    private LevelPair? Find(BuildingType type) => _levels.Find(pair => pair.Building == (int)type);

    /// <summary>A worker: idle, or busy with one building.</summary>
    public sealed class Assignment
    {
        /// <summary>The number of a <see cref="BuildingType"/>; 0 for an idle worker.</summary>
        [SfcParameter("wab")] public int AssignedBuilding { get; set; }
        [SfcParameter("wzt")] public long StartTime { get; set; }

        /// <summary>Milliseconds until the work is done, negative when that is past.</summary>
        public long GetTimeLeft(Upgrade next, long now) => StartTime + (next.Time * TimeSpan.MillisecondsPerMinute) - now;
    }

    /// <summary>A building and its level, which is 0 until it is unlocked.</summary>
    public sealed class LevelPair
    {
        [SfcParameter("bid")] public int Building { get; set; }
        [SfcParameter("lvl")] public int Level { get; set; }

        [SfcParameter("nwu")]
        public string Nwu
        {
            get => NewUpgrade.ToString();
            set => NewUpgrade = IsTrue(value);
        }

        [SfcParameter("nun")]
        public string Nun
        {
            get => NewUnlock.ToString();
            set => NewUnlock = IsTrue(value);
        }

        public bool NewUpgrade { get; set; }

        public bool NewUnlock { get; set; }

        private static bool IsTrue(string? text) => string.Equals(text, bool.TrueString, StringComparison.OrdinalIgnoreCase);
    }
}
