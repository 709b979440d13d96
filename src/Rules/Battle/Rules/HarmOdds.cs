namespace Kelvar.Battle;

/// <summary>How likely a dragon loses how much, while one strike after the other is counted in, by the rules by which enemies choose whom they hit.</summary>
/// <param name="burden">Which share the dragon bears of what strikes each of the team.</param>
internal sealed class HarmOdds(IReadOnlyDictionary<BattleDragonModel, float> burden)
{
    /// <summary>What is rarer than that is not expected.</summary>
    private const double Rare = 1.0 / 8;

    private Dictionary<int, double> _chances = new() { [0] = 1 };

    /// <summary>What strikes all of them, or can hit nobody else. Where there are several, one of them may fall before his turn comes, and others are hit in his place.</summary>
    public int Sure { get; private set; }

    /// <summary>It loses so much more often than not.</summary>
    public int Likely => FindLoss(0.5);

    /// <summary>More than that is rare.</summary>
    public int Possible => FindLoss(Rare);

    public void AddToAll(Func<BattleDragonModel, float> damage) => Add([(burden.Sum(share => share.Value * damage(share.Key)), 1)], isSure: true);

    /// <summary>One of the targets is hit.</summary>
    /// <param name="criticalChance">None is ever critical without it.</param>
    /// <param name="mayStayAway">Whether the player may still prevent it.</param>
    public void AddHit(IReadOnlyCollection<BattleDragonModel> targets, Func<BattleDragonModel, float> damage, Func<BattleDragonModel, double>? criticalChance = null, bool mayStayAway = false)
    {
        var cases = new List<(float Loss, double Chance)>();
        foreach (var target in targets)
        {
            var (loss, luck) = (burden[target] * damage(target), Math.Clamp(criticalChance?.Invoke(target) ?? 0, 0, 1));
            cases.Add((loss, (1 - luck) / targets.Count));
            cases.Add((loss * BattleSystem.CriticalFactor, luck / targets.Count));
        }

        Add(cases, isSure: targets.Count == 1 && !mayStayAway);
    }

    /// <summary>Several hits, each of which spares whoever was hit last, as long as there are others.</summary>
    /// <param name="sparesAllBefore">Nobody is hit again before everybody has been.</param>
    public void AddHits(IReadOnlyList<BattleDragonModel> targets, IEnumerable<Func<BattleDragonModel, float>> hits, bool sparesAllBefore)
    {
        var cases = new Dictionary<(int Spared, float Loss), double> { [default] = 1 };
        foreach (var hit in hits)
        {
            var losses = targets.Select(target => burden[target] * hit(target)).ToList();
            var next = new Dictionary<(int Spared, float Loss), double>();
            foreach (var ((spared, loss), chance) in cases)
            {
                var open = Enumerable.Range(0, targets.Count).Where(place => (spared & (1 << place)) == 0).ToList();
                open = open.Count > 0 ? open : [.. Enumerable.Range(0, targets.Count)];
                foreach (var place in open)
                {
                    var now = ((sparesAllBefore ? spared : 0) | (1 << place), loss + losses[place]);
                    next[now] = next.GetValueOrDefault(now) + (chance / open.Count);
                }
            }

            cases = next;
        }

        Add([.. cases.Select(static hits => (hits.Key.Loss, hits.Value))], isSure: targets.Count == 1);
    }

    private int FindLoss(double rarity)
    {
        var chance = 0.0;
        return _chances.OrderByDescending(static loss => loss.Key).First(loss => (chance += loss.Value) >= rarity).Key;
    }

    private void Add(List<(float Loss, double Chance)> cases, bool isSure)
    {
        Sure += isSure ? (int)cases.Min(static possible => possible.Loss) : 0;
        var sums = new Dictionary<int, double>();
        foreach (var (loss, chance) in cases.Where(static possible => possible.Chance > 0))
        {
            foreach (var (before, odds) in _chances)
            {
                var sum = before + (int)MathF.Round(loss);
                sums[sum] = sums.GetValueOrDefault(sum) + (odds * chance);
            }
        }

        _chances = sums;
    }
}
