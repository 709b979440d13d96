using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>A quest battle that is ready to be played, and its place in the quest line.</summary>
public sealed record QuestSetupWrapper(
    BattleModel.BattleSetupInfo BattleSetupInfo,
    BattleData BattleData,
    string QuestId,
    string TierId,
    int CompletionId,
    TieredQuestType TieredQuestType,
    string BattleInfoId);
