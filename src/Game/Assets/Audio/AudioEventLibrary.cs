using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;
using Kelvar.Engine;

namespace AudioSystem;

/// <summary>Every sound of the game by the name of its recording, mixed as look/sounds.json says.</summary>
public static class AudioEventLibrary
{
    private const char VariantMark = '~';

    private static readonly ConditionalWeakTable<SoundClip, AudioEvent> Events = [];
    private static readonly ConcurrentDictionary<string, bool> Told = [];
    private static readonly ConcurrentDictionary<string, AudioGroup> Groups = [];

    /// <summary>None for one that cannot be played.</summary>
    public static AudioEvent? Find(string name) => FindClip(name) is { } clip ? Events.GetOrAdd(clip, static (clip, name) => Make(name, clip), name) : null;

    /// <summary>Templates name sounds like pictures, also where they are only checked and no game is started.</summary>
    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "The tables of the components are registered in the same way.")]
    internal static void Register() => AssetLibrary.Add(Find, SoundClips.PieceOf);

    /// <summary>A sound that is missing or damaged is told once; one whose whole bundle is lost has been told with that.</summary>
    private static SoundClip? FindClip(string name)
    {
        var reason = "It is missing";
        try
        {
            if (SoundClips.Find(name) is var clip && (clip is not null || AssetLibrary.BundleOf(typeof(SoundClip), name) is not null))
            {
                return clip;
            }
        }
        catch (InvalidDataException error)
        {
            reason = error.Message.TrimEnd('.');
        }

        if (Told.TryAdd(name, true))
        {
            Log.Warning($"The sound \"{name}\" stays silent. {reason}. Check its name, or build the program again.");
        }

        return null;
    }

    /// <summary>A sound that is often heard has several recordings: "hit", "hit~2", "hit~3".</summary>
    public static bool IsVariant(string name) => name.Contains(VariantMark);

    private static AudioEvent Make(string name, SoundClip clip)
    {
        List<SoundClip> clips = [clip];
        while (SoundClips.Find($"{name}{VariantMark}{clips.Count + 1}") is { } variant)
        {
            clips.Add(variant);
        }

        var mix = SoundMix.Current.Of(name);
        var group = mix.Group is { } groupName
            ? Groups.GetOrAdd(groupName, static name => new AudioGroup(name, SoundMix.Current.Groups.GetValueOrDefault(name, -1)))
            : null;
        return mix.Vary > 0 || clips.Count > 1
            ? new RandomizedAudioEvent(name, Chance.Dice)
            {
                Clips = clips,
                ClipPlayMode = RandomizedAudioEvent.PlayMode.RandomOrder,
                Volume = new RangedFloat(mix.Volume, mix.Volume),
                Pitch = new RangedFloat(1 - mix.Vary, 1 + mix.Vary),
                Group = group,
                Priority = mix.Priority,
                MaxSimultaneousSounds = mix.AtOnce,
            }
            : new SimpleAudioEvent(name)
            {
                Clip = clip,
                Volume = mix.Volume,
                Loop = mix.Loop,
                FadeInTime = mix.FadeIn,
                FadeOutTime = mix.FadeOut,
                Group = group,
                Priority = mix.Priority,
                MaxSimultaneousSounds = mix.AtOnce,
            };
    }
}
