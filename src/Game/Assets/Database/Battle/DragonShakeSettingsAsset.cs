using System.Diagnostics.CodeAnalysis;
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

        /// <summary>How far it goes at first, in world units.</summary>
        [Authored]
        public float Intensity { get; set; } = 10;

        /// <summary>The share of that way which a second of frame time gives.</summary>
        [Authored]
        public float Twitch { get; set; } = 0.5f;

        /// <summary>In frames, of which a second has 30.</summary>
        [Authored]
        public int Duration { get; set; } = 12;
    }
}
