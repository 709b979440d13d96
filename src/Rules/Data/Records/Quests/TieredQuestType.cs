namespace Kelvar.Data;

/// <summary>The kinds of quest line.</summary>
public enum TieredQuestType
{
    Resources = 0,
    Scales = 1,
    Event = 2,
}
