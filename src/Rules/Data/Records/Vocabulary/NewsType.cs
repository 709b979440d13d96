namespace Kelvar.Data;

/// <summary>The kinds of news in the message centre.</summary>
public enum NewsType
{
    PatchNotes = 0,
    SpecialEvent = 1,
    SpecialOffer = 2,
}
