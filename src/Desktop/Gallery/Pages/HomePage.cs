/*
 * Prepares a sample player and opens the home view through the navigation of a Popups component,
 * followed by TView if that is another screen. Build has the player arrive before it starts the
 * routine Open, which loads the views; Open waits for each load, then sets the hour of the village
 * light and runs Then last.
 */
using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>A screen of the village with its bars, as a player in some state finds it.</summary>
internal sealed class HomePage<TView>(string name, Func<SampleHome, SampleHome> prepare) : GalleryPage where TView : NavigationView
{
    private const int BehindTheVillage = -200;

    public override string Name => name;

    public override string Title => "Home";

    public override bool HasHeading => false;

    public override float PictureAfter => 2.5f;

    public float Hour { get; init; } = 12;

    /// <summary>What happens once the screen is there.</summary>
    public Action? Then { get; init; }

    public override void Build(Sheet sheet)
    {
        sheet.Root.GetComponent<Canvas>()!.SortingOrder = BehindTheVillage;
        var popups = sheet.Root.GameObject.AddComponent<Popups>();
        prepare(new SampleHome()).Arrive();
        ApplicationFacade.GetEventBus<NavigationEventBus>().Back.Connect(popups.Navigation.BackOut);
        popups.StartRoutine(Open(popups.Navigation));
    }

    private IEnumerator Open(KelvarNavigationManager navigation)
    {
        // Loaded for every TView, as the village light below is taken from the home scene.
        yield return navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true).GetYieldInstruction();
        navigation.ShowLoadingScreen(false);
        if (typeof(TView) != typeof(HomeView))
        {
            yield return navigation.LoadMenuViewsWith<TView>(removeLoadScreen: true).GetYieldInstruction();
        }

        // The search includes inactive objects, so the light is found even while it is hidden.
        navigation.Model.HomeScene!.SceneView.GetComponentInChildren<VillageLight>(includeInactive: true)!.Hour = Hour;
        Then?.Invoke();
    }
}
