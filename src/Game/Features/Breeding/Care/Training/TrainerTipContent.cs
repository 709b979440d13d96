/*
 * Fills a tip's page with portrait and name of the first dragon that TagListPopupHandler lists for
 * its tags, or of DragonArt.Fallback if there is none; the visual needs children named "picture"
 * and "text".
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>One page of the tips.</summary>
public sealed record TrainerTipContent(IBattleTag RelevantTag, BattleRange? SecondaryTag) : IScrollableItem
{
    public void Fill(GameObject visual)
    {
        var example = TagListPopupHandler.GetTagItems(RelevantTag, SecondaryTag).FirstOrDefault()?.Dragon.Id ?? DragonArt.Fallback;
        visual.Transform.FindRecursive("picture")!.GetComponent<Picture>()!.Art = DragonArt.GetPortrait(example);
        visual.Transform.FindRecursive("text")!.GetComponent<Label>()!.Text = LocalizationUtils.GetDragonName(example);
    }
}
