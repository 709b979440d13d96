/*
 * Gathers the optional parts of a popup's box, each a block of its own that callers reach through
 * its property, fill and show by themselves. The box adds no logic for combining them: which parts
 * appear together is up to the caller. Its reset passes them on to HideAndReset, so that one use
 * of the box leaves nothing behind for the next.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A box for whatever a popup has to add. Its users fill the parts they need and show the box; features add their own parts.</summary>
public sealed partial class InfoBoxComponentBlock : ObjectComponentBlock
{
    [Authored] public TextComponentBlock Title { get; set; }
    [Authored] public RewardComponentBlock Requirements { get; set; }
    [Authored] public SingleCardComponentBlock SingleCard { get; set; }
    [Authored] public TextComponentBlock Resources { get; set; }
    [Authored] public ObjectComponentBlock Splitter { get; set; }
    [Authored] public DefeatRedirectionRosterComponentBlock DefeatRedirectionRoster { get; set; }

    [Authored] public DefeatRedirectionQuestsComponentBlock DefeatRedirectionQuests { get; set; }
    [Authored] public TextComponentBlock InfoText { get; set; }
    [Authored] public CheckboxComponentBlock DoNotShowAgain { get; set; }
    [Authored] public TextComponentBlock WaitTime { get; set; }
    [Authored] public WarningComponentBlock WarningBanner { get; set; }
    [Authored] public TextComponentBlock ResourceCapacity { get; set; }
    [Authored] public CapacityComponentBlock ExtraCapacity { get; set; }

    /// <summary>
    /// A part declared above has to be listed here too, or it would keep its content.
    /// </summary>
    public override void ResetState() =>
        HideAndReset(Title, Requirements, SingleCard, DefeatRedirectionRoster, DefeatRedirectionQuests, Resources, Splitter, InfoText,
            DoNotShowAgain, WaitTime, WarningBanner, ResourceCapacity, ExtraCapacity);
}
