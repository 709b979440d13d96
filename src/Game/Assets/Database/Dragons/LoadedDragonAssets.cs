using Kelvar.Engine;

namespace Kelvar;

/// <summary>What it takes to show a dragon.</summary>
/// <param name="Id">The kind whose art it is: that of the fallback for a kind without art.</param>
/// <param name="Template">An object with a <see cref="Puppet"/>.</param>
/// <param name="Controller">Only for a dragon that is cared for.</param>
public sealed record LoadedDragonAssets(string Id, GameObject Template, AnimationController? Controller);
