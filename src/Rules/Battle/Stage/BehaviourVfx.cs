using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>The visual effect of a behaviour on a dragon: its background, or one of its own pictures.</summary>
public readonly record struct BehaviourVfx(DragonBehaviourType Type, bool IsBackground, int TemplateIndex);
