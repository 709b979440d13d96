using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Gives the puppet on its object the bones that effects hang on: plain objects that go along with its parts.</summary>
public sealed partial class DragonBones : Component
{
    /// <summary>Each bone lies on the joint of the first of its parts that the dragon has.</summary>
    private static readonly (string Bone, string[] Parts)[] Skeleton =
    [
        ("Bone_Root", ["shadow"]),
        ("leg_R_spawn", ["leg_back", "arm_back", "body"]),
        ("leg_L_spawn", ["leg_front", "arm_front", "body"]),
        ("wing_R_spawn", ["wing_back", "wing_back_open", "body"]),
        ("wing_L_spawn", ["wing_front", "wing_front_open", "body"]),
        ("body_scale", []),
        ("impact_spawn", ["effect_hit", "body"]),
        ("head_scale", ["eye", "head"]),
        ("head_spawn", ["effect_breath", "head"]),
        ("stun_spawn", ["effect_tired", "head"]),
    ];

    private Puppet _puppet = null!;
    private RectTransform[] _bones = [];

    protected override void OnCreated()
    {
        _puppet = GameObject.GetOrAddComponent<Puppet>();
        _bones = [.. Skeleton.Select(entry => Transform.Find(entry.Bone) ?? new GameObject(entry.Bone, Transform).Transform)];
    }

    protected override void OnLateFrame()
    {
        for (var i = 0; i < _bones.Length; i++)
        {
            var part = FirstOf(Skeleton[i].Parts);
            _bones[i].Position = _puppet.PositionOf(part);
            _bones[i].LocalEulerAngles = new Vector3(0, 0, _puppet.AngleOf(part));
        }
    }

    /// <summary>The whole figure has the empty name.</summary>
    private string FirstOf(string[] parts)
    {
        foreach (var part in parts)
        {
            if (_puppet.Model?.Figure.IndexOf(part) >= 0)
            {
                return part;
            }
        }

        return "";
    }
}
