namespace Kelvar.Data;

/// <content>The level that each tier of training asks for. It is the same for all kinds of dragons.</content>
public sealed partial class GameContent
{
    private IntCurveData? TrainingLevels => Curves.GetIntCurve(Options.GeneralConfig?.TrainingLevelGuid);

    /// <summary>The level a dragon must have reached to train to a tier; out of reach for a tier that does not exist.</summary>
    public int GetTrainLevel(int tier)
    {
        var position = Math.Max(tier - 1, 0);
        return TrainingLevels is { } levels && position < levels.Count ? levels[position] : int.MaxValue;
    }

    /// <summary>The tier that goes with a level, for dragons of which only the level is given.</summary>
    public int GetTierForLevel(int level) => TrainingLevels?.Curve?.TakeWhile(needed => needed < level).Count() ?? 0;
}
