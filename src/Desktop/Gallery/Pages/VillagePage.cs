/*
 * Builds the home scene for a given hour and skin and unlocks its buildings. The order matters:
 * Popups sets up the application, the sample village is prepared, the skin goes into the player
 * model, and only then is the scene made.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The home village at one time of the day and the year, with all buildings at work.</summary>
internal sealed class VillagePage(string name, string title, float hour, MainThruskSkin skin = MainThruskSkin.Default) : GalleryPage
{
    public override string Name => name;

    public override string Title => title;

    public override float PictureAfter => 2.5f;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        SampleVillage.Prepare();
        ApplicationFacade.GetModel<PlayerModel>().ThruskSkinBundle = ThruskSkinUtil.GetSkinName(skin);
        var scene = Templates.Get("HomeScene").Instantiate(sheet.Root);
        scene.GetComponentInChildren<Canvas>()!.SortingOrder = 100;
        // Lights that are switched off get the hour too, so they match the others if they are
        // switched on later.
        foreach (var light in scene.GetComponentsInChildren<VillageLight>(includeInactive: true))
        {
            light.Hour = hour;
        }

        foreach (var building in scene.GetComponentsInChildren<WorldMapSceneNodeView>())
        {
            building.SetLockedState(false);
        }
    }
}
