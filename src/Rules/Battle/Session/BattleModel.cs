using Kelvar.Data;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Holds what is known of a battle between the screens that prepare, play and close it.</summary>
public sealed partial class BattleModel(BattleContent content) : IModel
{
    public BattleContent Content => content;

    public BattleSetupInfo SetupInfo { get; private set; } = new();

    /// <summary>The content of the battle and its waves.</summary>
    public BattleDataWrapper Data { get; private set; } = new(content);

    /// <summary>The dragons that fight, in slot order. A slot may be empty.</summary>
    public List<PlayerDragonData?> PlayerTeam { get; set; } = [];

    public Match3InstanceData? Match3InstanceData { get; set; }

    public BattleInstanceData? BattleInstanceData { get; set; }

    /// <summary>The outcome of filling the first board.</summary>
    public MatchData? GridSpawnData { get; set; }

    /// <summary>The server checks every move.</summary>
    public bool IsServerAuthoritative { get; set; }

    /// <summary>How many enemies of each kind have fallen.</summary>
    public OrderedDictionary<DragonSpecies, int> DragonsDefeated { get; } = [];

    public int BossesDefeated { get; set; }

    public OrderedDictionary<TileColor, int> DragonColorAbilitiesUsed { get; } = [];

    public int SpecialTilesUsed { get; set; }

    public string? CurrentBattleId => Data.RawTestData is null ? Data.RawData?.Id : "testBattle";

    public void SetupBattle(BattleSetupInfo setupInfo)
    {
        SetupInfo = setupInfo;
        Data = new BattleDataWrapper(content, setupInfo.AlphaHp);
    }

    public BattleWaveData GetWaveData(int waveIndex) => Data.Waves[waveIndex];

    public IReadOnlyList<BattleWaveData> GetAllWaveDatas() => Data.Waves;

    public void Clear()
    {
        SetupBattle(new BattleSetupInfo());
        SetRandomLoot(null);
        PlayerTeam = [];
        Match3InstanceData = null;
        BattleInstanceData = null;
        GridSpawnData = null;
    }
}
