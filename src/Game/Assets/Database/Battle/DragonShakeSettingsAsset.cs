using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How a dragon shakes under each strength of hit.</summary>
public sealed partial class DragonShakeSettingsAsset : Component
{
    [Authored]
    public ShakeSetting[] ShakeSettings { get; set; } = [];

    public bool TryGetConfig(DamageType type, [NotNullWhen(true)] out ShakeSetting? setting)
    {
        setting = Array.Find(ShakeSettings, candidate => candidate.Type == type);
        return setting is not null;
    }

    /// <summary>One shake.</summary>
    public sealed partial class ShakeSetting
    {
        [Authored]
        public DamageType Type { get; set; } = DamageType.Invalid;

        /// <summary>How far it goes at first, in stage units.</summary>
        [Authored]
        public float Intensity { get; set; } = 10;

        /// <summary>The share of that way which a second of frame time gives.</summary>
        [Authored]
        public float Twitch { get; set; } = 0.5f;

        /// <summary>In frames, of which a second has 30.</summary>
        [Authored]
        public int Duration { get; set; } = 12;

        /// <summary>Shakes what is below the targets, dying out. It is as strong at every frame rate.</summary>
        public IEnumerator DoShake(params RectTransform[] targets)
        {
            const float referenceFrameCount = 30;
            const float referenceFrameTime = 1 / 60f;
            try
            {
                for (var progress = 0f; progress < 1; progress += FrameTime.DeltaTime * referenceFrameCount / Duration)
                {
                    var (sin, cos) = MathF.SinCos(Chance.Dice.NextSingle() * MathF.Tau);
                    Shift(targets, new Vector2(cos, sin) * (1 - progress) * Intensity * Math.Min(Twitch * referenceFrameTime, 1));
                    yield return null;
                }
            }
            finally
            {
                Shift(targets, Vector2.Zero);
            }
        }

        private static void Shift(RectTransform[] targets, Vector2 offset)
        {
            foreach (var target in targets)
            {
                target.ContentShift = offset;
            }
        }
    }
}
