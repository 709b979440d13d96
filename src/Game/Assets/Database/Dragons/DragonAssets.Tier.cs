using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

public sealed partial class DragonAssets
{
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
