using System.Collections;
using Kelvar.Battle;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Takes the screen over from a game that has its content loaded, and fills the models with data of its own. "./play harness" finds
/// every subclass by its name, and makes it of the template of the same name. Enter runs it again.
/// </summary>
public abstract partial class TestHarness : Component, ITestHarness
{
    /// <summary>Battles are then shown by day, whatever their own lighting is.</summary>
    public static bool IsRunning { get; internal set; }

    /// <summary>Why a harness could not begin; none while nothing is wrong.</summary>
    public static UserErrorException? Mistake { get; private set; }

    protected static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Called once, before <see cref="Initialize"/>.</summary>
    public abstract void Setup();

    /// <summary>Fills the models again, which are empty at that moment.</summary>
    public abstract void SetupRerun();

    public virtual IEnumerator Initialize()
    {
        yield break;
    }

    public virtual void Rerun()
    {
        Navigation.ClearContext();
        ApplicationFacade.GetModel<PlayerModel>().Clear();
        if (ApplicationFacade.TryGetModel<BattleModel>(out var battle))
        {
            battle.Clear();
        }

        SetupRerun();
    }

    protected static void SetupLanguage(Language language) => ApplicationFacade.GetManager<LocalizationLoader>().SetLanguage(language);

    /// <summary>The interface is drawn also when no scene brings a camera.</summary>
    protected static void SetupCamera()
    {
        var holder = new GameObject("Camera");
        holder.SurviveSceneLoads();
        var camera = holder.AddComponent<Camera>();
        (camera.OrthographicSize, camera.CullingMask, camera.Depth) = (5, 1 << RenderLayers.Of("UI"), 10);
        ApplicationFacade.GetManager<CanvasManager>().SetCamera(camera);
    }

    /// <summary>Pictures are fetched anew, so that a changed one shows.</summary>
    protected static void SetupCdn() => ApplicationFacade.GetManager<CdnManager>().Downloader.CleanUpOldAssets(TimeSpan.Zero);

    protected override void OnStart()
    {
        GameObject.SurviveSceneLoads();
        IsRunning = true;
        StartRoutine(Begin().ToRecursive());
    }

    protected override void OnFrame()
    {
        if (Stage.Current.Keyboard is { Focused: null } keyboard && keyboard.WentDown(Key.Enter))
        {
            Rerun();
        }
    }

    /// <summary>Opens what the harness is for, the first time.</summary>
    protected virtual void Open()
    {
    }

    private IEnumerator Begin()
    {
        // The screens of the game must not hear of the made-up data, and its server must not replace it.
        ApplicationFacade.GetModel<GameSyncModel>().IsActive = false;
        var clearing = Navigation.ClearContext();
        while (clearing is { IsDone: false })
        {
            yield return null;
        }

        try
        {
            Setup();
        }
        catch (UserErrorException mistake)
        {
            Mistake = mistake;
            yield break;
        }

        yield return Initialize();
        Open();
    }
}

/// <summary>A harness for one screen.</summary>
public abstract partial class TestHarness<T> : TestHarness
    where T : NavigationView
{
    public override void Rerun()
    {
        base.Rerun();
        Open();
    }

    protected override void Open()
    {
        if (typeof(T) != typeof(NavigationView))
        {
            Navigation.AddView<T>()?.AddFulfilled(_ => OnViewLoaded());
        }
    }

    protected virtual void OnViewLoaded()
    {
    }
}
