using Kelvar.Data;
using Random = Ombrel.Match3Engine.Random;

namespace Kelvar.Battle;

/// <summary>Draws the enemies of one wave and lines them up. The server draws the same, so number and order of the draws are fixed.</summary>
internal sealed partial class WaveGenerator(BattleContent content, BattleData battle, WaveInfo info, bool isBossWave, int alphaHp, Random rng)
{
    private const int MaxGenerationTries = 100;
    private const float LargestSmallSize = 2f;

    private readonly List<BattleEnemy> _regularPool = battle.Enemies ?? [];
    private readonly List<BattleEnemy> _bossPool = battle.Bosses ?? [];

    public List<BattleDragonData> Dragons { get; } = [];

    /// <summary>Tells whether the enemies fit a formation. The guids are those of the line-ups that earlier waves have used.</summary>
    public bool GenerateDragons(List<string> usedConfigurationGuids)
    {
        var lineUps = GetConfigurationOverrides(usedConfigurationGuids);
        return lineUps.Count > 0 ? GenerateLineUp(lineUps) : GenerateRegular();
    }

    /// <summary>All bosses in the boss wave, then enemies drawn from the pool until the wave is full.</summary>
    private bool GenerateRegular()
    {
        if (isBossWave)
        {
            Dragons.AddRange(_bossPool.Select(Create));
        }

        var bossCount = Dragons.Count;
        for (var attempt = 0; attempt < MaxGenerationTries; attempt++)
        {
            Dragons.RemoveRange(bossCount, Dragons.Count - bossCount);
            while (Dragons.Count < info.EnemyCount && _regularPool.Count > 0)
            {
                Dragons.Add(Create(_regularPool[rng.Next(_regularPool.Count)]));
            }

            if (SetupFormation(isBossWave ? "boss" : "reg"))
            {
                return true;
            }
        }

        SpreadEvenly();
        return false;
    }

    private BattleDragonData Create(BattleEnemy enemy) => BattleWaveData.CreateEnemy(content, enemy, alphaHp);
}
