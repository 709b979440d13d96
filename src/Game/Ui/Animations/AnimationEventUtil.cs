using Kelvar.Engine;

namespace Kelvar;

/// <summary>Measures animations by their events.</summary>
public static class AnimationEventUtil
{
    /// <summary>What an event says; one without a text says its name.</summary>
    public static string GetText(AnimationEvent reached) => reached.Text.Length > 0 ? reached.Text : reached.Name;

    /// <summary>The seconds from the last event with one text to the last with the other; -1 when either is missing.</summary>
    public static float TimeBetween2Events(IReadOnlyList<AnimationEvent> animEvents, string eventName1, string eventName2)
    {
        AnimationEvent? first = null, second = null;
        foreach (var animEvent in animEvents)
        {
            SetCachedEventIfNameMatches(ref first, animEvent, eventName1);
            SetCachedEventIfNameMatches(ref second, animEvent, eventName2);
        }

        return first == null || second == null ? -1 : second.Time - first.Time;
    }

    public static void SetCachedEventIfNameMatches(ref AnimationEvent? cachedEvent, AnimationEvent animEvent, string eventName) =>
        cachedEvent = GetText(animEvent) == eventName ? animEvent : cachedEvent;
}
