using Kelvar.Engine;

namespace Kelvar;

/// <summary>On a field that names a bone: the content check fails when dragons have no such bone.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class VfxLocationAttribute : AuthoredRuleAttribute
{
    public static IReadOnlyList<string> Locations { get; } =
        ["body_scale", "head_scale", "head_spawn", "wing_L_spawn", "wing_R_spawn", "leg_L_spawn", "leg_R_spawn", "impact_spawn", "Bone_Root"];

    public override IEnumerable<string> FindFaults(object value) => value is string { Length: > 0 } bone && !Locations.Contains(bone)
        ? [$"Dragons have no bone \"{bone}\". They have {string.Join(", ", Locations)}."]
        : [];
}
