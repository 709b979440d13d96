using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Whether rewards are being shown, so that other screens wait with what they have to say.</summary>
public sealed class RewardSequenceModel : IModel
{
    /// <summary>Cleared by who has more to show on the same view; each sequence sets it again.</summary>
    public bool AutoExitNextSequence { get; set; } = true;

    public bool SequenceWillPlay { get; set; }

    /// <summary>The view of the rewards is on screen.</summary>
    public bool IsPlayingSequence { get; set; }

    /// <summary>The dragons of this sequence come out of their eggs first.</summary>
    public bool HatchesDragons { get; set; }

    /// <summary>The player has read what this sequence shows.</summary>
    public bool WasListed { get; set; }

    /// <summary>The new kinds whose cards are still to come. The player owns them already, but nothing may tell before.</summary>
    public HashSet<string> KindsToCome { get; } = [];

    public void Clear()
    {
        (AutoExitNextSequence, SequenceWillPlay, IsPlayingSequence, HatchesDragons, WasListed) = (true, false, false, false, false);
        KindsToCome.Clear();
    }
}
