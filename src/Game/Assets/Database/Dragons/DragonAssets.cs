using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The art of one kind of dragon. Its template is named like the kind.</summary>
public sealed partial class DragonAssets : Component
{
    public string Id => GameObject.Name;

    [Authored]
    public SpriteBundledRef AdultPortrait { get; set; }

    [Authored]
    public RuntimeAnimatorControllerBundledRef BattleAnimController { get; set; }

    [Authored]
    public AnimationClipBundledRef HomeScreenAnimationClip { get; set; }

    [Authored]
    public float HomeScreenScale { get; set; } = 1;

    /// <summary>Empty for a kind that throws what all throw.</summary>
    [Authored]
    public SceneObjectBundledRef UniqueBasicAttackProjectile { get; set; } = new();

    /// <summary>What it does when it is revealed.</summary>
    [Authored]
    public AnimationClipBundledRef GachaIdleAnimation { get; set; }

    [Authored]
    public Vector3 GachaScale { get; set; } = Vector3.One;

    [Authored]
    public Tier BabyTier { get; set; }

    [Authored]
    public Tier ShortWingTier { get; set; }

    [Authored]
    public Tier BroadWingTier { get; set; }

    [Authored]
    public Tier GorrumWingTier { get; set; }

    [Authored]
    public AudioBundledRef RoarSfx { get; set; } = new();

    [Authored]
    public AudioBundledRef BasicSfx { get; set; } = new();

    [Authored]
    public AudioBundledRef SpecialSfx { get; set; } = new();

    public Tier GetDragonTier(DragonForm form) => form switch
    {
        DragonForm.Baby => BabyTier,
        DragonForm.BroadWing => BroadWingTier,
        DragonForm.GorrumWing => GorrumWingTier,
        _ => ShortWingTier,
    };

    /// <summary>The art of one growth form.</summary>
    public sealed partial class Tier
    {
        /// <summary>The puppet for where it is seen close up.</summary>
        [Authored]
        public SceneObjectBundledRef Model3DHr { get; set; } = new();

        /// <summary>The puppet for where many are seen at once.</summary>
        [Authored]
        public SceneObjectBundledRef Model3DLr { get; set; } = new();

        [Authored]
        public RuntimeAnimatorControllerBundledRef NurturingAnimatorController { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingIdleSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingIdleBreakSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingInSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingOutSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingPettingIntroSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingPettingLoopSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingPettingOutroSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingTapReactSfx { get; set; } = new();

        [Authored]
        public AudioBundledRef NurturingTrainingSfx { get; set; } = new();

        [Authored]
        public Vector3 NurturingCameraOffset { get; set; }

        /// <summary>In degrees: the stage is flat, so a camera can only roll.</summary>
        [Authored]
        public float NurturingCameraRotation { get; set; }
    }
}
