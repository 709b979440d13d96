/*
 * Reads the terms of a quest event from the JSON of a live calendar entry, each time a property is
 * asked for. The board and the battles find an event by quest id, either now or at a given time.
 */
using System.Text.Json.Nodes;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The rules of a quest line that the calendar brings.</summary>
internal sealed class QuestEvent(LiveEvent live)
{
    private const string Kind = "TieredQuestEventV2";

    public string QuestId => LiveEvent.NameIn(Terms["questid"]);

    public long End => live.End;

    public bool IsLocked => (bool?)Terms["locked"] ?? false;

    public bool CanBeReset => (bool?)Terms["enablereset"] ?? false;

    public string ResetCurveId => Terms["rccid"] is { } curve ? LiveEvent.NameIn(curve) : QuestRules.DefaultCostCurveId;

    /// <summary>
    /// 0 stands for no maximum of its own; QuestBoard.GetCostOfWait then takes the general one.
    /// </summary>
    public int ResetMaxCost => (int?)Terms["resetmaxcost"] ?? 0;

    /// <summary>
    /// Unlike the other switches this one is on when absent, so an event must forbid continuing
    /// explicitly.
    /// </summary>
    public bool CanBeContinued => (bool?)Terms["iscontinuecost"] ?? true;

    public string ContinueCurveId => LiveEvent.NameIn(Terms["continuecostcurveid"]);

    private JsonNode Terms => live.Data["tieredquest"]!;

    public static IEnumerable<QuestEvent> Running(Player player) => player.Running(Kind).Select(live => new QuestEvent(live));

    public static QuestEvent? Find(Player player, string questId) => FindAt(player.Now, player, questId);

    /// <summary>
    /// If several running events name the same quest, the first in the calendar's order decides.
    /// </summary>
    public static QuestEvent? FindAt(long time, Player player, string questId) =>
        player.Content.Calendar.Running(time, Kind).Select(live => new QuestEvent(live)).FirstOrDefault(quest => quest.QuestId == questId);
}
