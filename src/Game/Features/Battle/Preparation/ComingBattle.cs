using System.Collections;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Has the drawings of a battle made while the player still chooses a team. It opens much faster then.</summary>
internal static class ComingBattle
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <param name="team">Who will probably go.</param>
    public static IEnumerator Prepare(IEnumerable<PlayerDragonData?> team)
    {
        yield return null;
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
            Sprites.Prepare(BattleDragon.FindPuppet(dragon.Data!, dragon.Tier).Portrait);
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
