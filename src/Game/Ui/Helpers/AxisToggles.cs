namespace Kelvar;

/// <summary>A switch for each coordinate.</summary>
public readonly record struct AxisToggles(bool X, bool Y, bool Z);
