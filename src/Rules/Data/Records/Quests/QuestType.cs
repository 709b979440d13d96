namespace Kelvar.Data;

/// <summary>The kinds of plain quest.</summary>
public enum QuestType
{
    Infinite = 0,
    Hourly = 1,
    Daily = 2,
    Event = 3,
}
