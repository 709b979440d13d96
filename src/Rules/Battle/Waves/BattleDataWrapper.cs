using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>The content of a battle and the waves that were drawn from it.</summary>
public sealed class BattleDataWrapper(BattleContent content)
{
    private readonly List<string> _usedConfigurationGuids = [];

    /// <summary>The health of an alpha whose battles share it; 0 takes the health of its kind.</summary>
    public int AlphaHp { get; set; }

    public BattleData? RawData { get; private set; }

    public TestBattleData? RawTestData { get; private set; }

    public List<BattleWaveData> Waves { get; } = [];

    /// <summary>Takes the content; its waves are drawn when the battle begins.</summary>
    public void SetRawData(BattleData data) => RawData = data;

    /// <summary>Draws all waves. The last one is the boss wave. A wave that fits no formation is still fought.</summary>
    public void SetData(BattleData data, Random rng) => Generate(data, rng, onMisfit: null);

    /// <summary>As <see cref="SetData"/>, but leaves out and names the waves that fit no formation.</summary>
    public void SetValidatedData(BattleData data, Random rng, List<string> invalidComponents) => Generate(data, rng, invalidComponents);

    /// <summary>Every wave of an arena battle has all opponents. Nothing is drawn.</summary>
    public void SetPvpData(BattleData data)
    {
        RawData = data;
        Waves.Clear();
        foreach (var _ in data.Waves ?? [])
        {
            var wave = new BattleWaveData(content, new WaveInfo());
            wave.GeneratePvpDragons(data.PvpEnemies ?? []);
            Waves.Add(wave);
        }
    }

    public void SetTestData(TestBattleData data)
    {
        RawTestData = data;
        Waves.Clear();
        foreach (var testWave in data.Waves ?? [])
        {
            var wave = new BattleWaveData(content, new WaveInfo());
            wave.GenerateTestDragons(testWave.Enemies ?? [], testWave.EnemyPositions ?? []);
            Waves.Add(wave);
        }
    }

    private void Generate(BattleData data, Random rng, List<string>? onMisfit)
    {
        RawData = data;
        Waves.Clear();
        _usedConfigurationGuids.Clear();
        var infos = data.Waves ?? [];
        for (var i = 0; i < infos.Count; i++)
        {
            var isBossWave = i == infos.Count - 1;
            var wave = new BattleWaveData(content, infos[i], AlphaHp);
            var fits = wave.GenerateDragons(data.Enemies ?? [], data.Bosses ?? [], isBossWave, _usedConfigurationGuids, rng);
            if (fits || onMisfit is null)
            {
                Waves.Add(wave);
            }
            else
            {
                onMisfit.Add(isBossWave ? "BossWave" : $"Reg.Wave#{i + 1}");
            }
        }
    }
}
