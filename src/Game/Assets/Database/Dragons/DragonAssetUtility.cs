/*
 * Loads a dragon's puppet and, for Nurturing alone, its animator controller after it. Both
 * LoadDragon overloads wrap the Load iterator in a promise; it yields progress while it waits, and
 * last either a failure reason or the loaded assets.
 */
using System.Collections;
using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Loads the art of a dragon for the place where it is shown.</summary>
public static class DragonAssetUtility
{
    private const string NoAssets = "Dragon assets are null";

    public enum Context
    {
        Base = 0,
        Battle = 1,
        Nurturing = 2,
        Gacha = 3,
        Interstitial = 4,
    }

    public static AssetPromise<LoadedDragonAssets> LoadDragon(string dragonId, DragonForm form, Context context) =>
        LoadDragon(AssetDatabase.GetDragon(dragonId), form, context);

    public static AssetPromise<LoadedDragonAssets> LoadDragon(DragonAssets? dragonAssets, DragonForm form, Context context) =>
        new(Load(dragonAssets, form, context));

    private static IEnumerator Load(DragonAssets? dragon, DragonForm form, Context context)
    {
        var tier = dragon?.GetDragonTier(form);
        // Base and Battle take the Lr puppet, the other contexts Hr. Without a dragon the template
        // stays null and the loading fails below.
        var template = (context is Context.Base or Context.Battle ? tier?.Model3DLr : tier?.Model3DHr)?.Load();
        while (template is { IsDone: false })
        {
            yield return template.Progress.ToStepRange(0, 2);
        }

        if (template?.Payload is null)
        {
            yield return template?.FailReason ?? NoAssets;
            yield break;
        }

        var controller = context == Context.Nurturing ? tier!.NurturingAnimatorController.Load() : null;
        while (controller is { IsDone: false })
        {
            yield return controller.Progress.ToStepRange(1, 2);
        }

        // A controller that fails makes the whole load fail, although the puppet is there.
        yield return controller?.FailReason ?? (object)new LoadedDragonAssets(dragon!.Id, template.Payload, controller?.Payload);
    }
}
