using System.Collections;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The battle for which the player is choosing a team.</summary>
internal static class ComingBattle
{
    /// <summary>Also while he has gone on from there to another screen, from which he comes back.</summary>
    public static bool IsBeingPrepared => Preparation != null;

    private static BattleInfoView? Preparation => ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<BattleInfoView>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Whether a dragon would fight in it now. A team beside guests is saved nowhere, and neither is who stands in for somebody on a nest.</summary>
    public static bool HasMember(PlayerDragonData dragon) => Preparation?.HasMember(dragon) == true;

    /// <summary>Has its drawings made meanwhile. It opens much faster then.</summary>
    /// <param name="team">Who will probably go.</param>
    public static IEnumerator Prepare(IEnumerable<PlayerDragonData?> team)
    {
        do
        {
            yield return null;
        }
        while (Navigation.Model.ScreenFade is { Glides: true });

        var battle = ApplicationFacade.GetModel<BattleModel>();
        var scene = BattleView.GetSceneToLoad(battle);
        for (var bundle = BundleManager.GetBundle(scene.SceneBundle!); !bundle.IsDone;)
        {
            yield return null;
        }

        if (Templates.Find(scene.SceneName)?.GetComponentInChildren<BattleSceneView>(includeInactive: true) is { } field)
        {
            PrepareField(field, battle);
        }

        yield return null;
        foreach (var dragon in team.OfType<PlayerDragonData>())
        {
            Sprites.Prepare(DragonArt.GetPortrait(dragon.Id));
        }

        yield return null;
        if (!Navigation.Model.IsViewKnown<BattleView>())
        {
            yield return Navigation.PrepareView(typeof(BattleView));
        }
    }

    private static void PrepareField(BattleSceneView field, BattleModel battle)
    {
        Sprites.Prepare(field.GameObject);
        if (field.GetComponentInChildren<BattleLandscape>(includeInactive: true)?.Art is { } landscape)
        {
            Sprites.Prepare(landscape);
        }

        if (Navigation.Model.LoadingView is { } loadingScreen)
        {
            Sprites.Prepare(loadingScreen.GameObject);
        }

        foreach (var enemy in (battle.Data.RawData?.Enemies ?? []).Concat(battle.Data.RawData?.Bosses ?? []))
        {
            field.Prepare(BattleWaveData.CreateEnemy(battle.Content, enemy, battle.SetupInfo.AlphaHp), isAlone: false);
        }
    }
}
