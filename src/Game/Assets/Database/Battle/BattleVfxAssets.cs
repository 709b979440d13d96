using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>An effect that the battle asks for by name.</summary>
public sealed partial class BattleVfxAssets : Component
{
    [Authored]
    public string Id { get; set; }

    [Authored]
    public SceneObjectBundledRef Vfx { get; set; }

    public AggregatePromise LoadAll() => new([Vfx.Load()], canFail: false);
}
