using System.Globalization;
using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>A mission for which only some types of battle count.</summary>
/// <param name="variable">The place of their flags among the variables.</param>
public abstract class GameModeMissionData(ServerMissionData record, int variable) : GameMissionDataBase(record)
{
    public List<BattleType> BattleTypes { get; set; } = MissionUtils.GetBattleTypesFromFlags(int.Parse(record.RawVariables[variable], CultureInfo.InvariantCulture));

    /// <summary>The map or the quests, if just one of the two counts.</summary>
    protected BattleType? OnlyMode => (BattleTypes.Contains(BattleType.Exploration), BattleTypes.Contains(BattleType.Quests)) switch
    {
        (true, false) => BattleType.Exploration,
        (false, true) => BattleType.Quests,
        _ => null,
    };

    /// <param name="key">Of two texts: the first names no mode, the second gets it after the values.</param>
    protected string DescribeByMode(string key, params object[] values)
    {
        if (OnlyMode is { } mode)
        {
            return Localization.Format(key + "_2", [.. values, TextOf(mode)]);
        }

        if (!BattleTypes.Contains(BattleType.Exploration))
        {
            Log.Error($"Game Modes specified for {Type} mission contain neither Exploration nor Quests.");
        }

        return Localization.Format(key + "_1", values);
    }
}
