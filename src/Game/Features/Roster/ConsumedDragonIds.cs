namespace Kelvar;

/// <summary>A dragon that a training or a release has used up.</summary>
public readonly record struct ConsumedDragonIds(string DragonUid, string DragonId);
