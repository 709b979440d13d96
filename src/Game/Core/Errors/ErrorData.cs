namespace Kelvar;

/// <summary>The localization keys of an error popup.</summary>
public sealed record ErrorData(string TitleLocId, string MessageLocId, string ButtonLocId);
