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
            Waves.Add(new BattleWaveData([.. (data.PvpEnemies ?? []).Select(enemy => BattleWaveData.CreatePvpEnemy(content, enemy))]));
        }
    }

    public void SetTestData(TestBattleData data)
    {
        RawTestData = data;
        Waves.Clear();
        foreach (var wave in data.Waves ?? [])
        {
            var positions = wave.EnemyPositions ?? [];
            var dragons = (wave.Enemies ?? []).Select(enemy => BattleWaveData.CreateTestEnemy(content, enemy)).ToList();
            for (var i = 0; i < Math.Min(dragons.Count, positions.Count); i++)
            {
                dragons[i].Row = positions[i].Row;
                dragons[i].Column = (float)positions[i].Column;
            }

            Waves.Add(new BattleWaveData(dragons));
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
            var generator = new WaveGenerator(content, data, infos[i], isBossWave, AlphaHp, rng);
            var fits = generator.GenerateDragons(_usedConfigurationGuids);
            if (fits || onMisfit is null)
            {
                Waves.Add(new BattleWaveData(generator.Dragons));
            }
            else
            {
                onMisfit.Add(isBossWave ? "BossWave" : $"Reg.Wave#{i + 1}");
            }
        }
    }
}
