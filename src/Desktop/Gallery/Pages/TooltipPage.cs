using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The tooltip of a resource, opened by the game's own request. Tap beside it to close it, and a card for another.</summary>
internal sealed class TooltipPage : GalleryPage
{
    public override string Name => "tooltip";

    public override string Title => "Tooltip";

    public override float PictureAfter => 0.6f;

    public override void Build(Sheet sheet)
    {
        Templates.Get("VillagePicture").Instantiate(sheet.Root);
        sheet.Root.GameObject.AddComponent<Popups>();
        ResourceType[] shown = [ResourceType.Rune, ResourceType.Egg, ResourceType.Xp, ResourceType.ScaleSavageFlawless];
        for (var i = 0; i < shown.Length; i++)
        {
            sheet.Use<ResourceCardUI>("RewardCard", 216 + (i * 240), 1840).SetCard(shown[i], 12, false, false);
        }

        sheet.Root.GameObject.AddComponent<FirstTooltip>();
    }

    /// <summary>The overlay is made some frames after the page.</summary>
    private sealed class FirstTooltip : Component
    {
        private int _frames;

        protected override void OnFrame()
        {
            if (++_frames == 10)
            {
                ApplicationFacade.GetEventBus<TooltipEventBus>().ShowResourceTooltip.Invoke(ResourceType.Egg, false);
            }
        }
    }
}
