/*
 * Puts the title of the offer into the first text block; without an offer, a title or a text
 * block, Show leaves everything as it is.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The name of what an interstitial sells.</summary>
public sealed partial class InterstitialPackListComponentBlock : ComponentBlockBase, IInterstitialElement
{
    [Authored] private List<TextComponentBlock> _textBlocks = [];

    public void Show(InterstitialElementInfo info)
    {
        if (info.OptionalOffer?.Offer.TitleId is { } title && _textBlocks is [var first, ..])
        {
            first.ShowWithLocalization(title);
            Show();
        }
    }

    public override void ResetState() => _textBlocks.ForEach(static text => text.HideAndReset());
}
