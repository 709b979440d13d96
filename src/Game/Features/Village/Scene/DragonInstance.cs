using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A dragon that flies over the village along its anchor's track, as soon as its art is there. Without it the track stays empty.</summary>
internal sealed class DragonInstance
{
    private const string Flight = "Flight";
    private const string CharactersLayer = "Characters";

    private readonly AggregatePromise _loading;
    private GameObject? _instance;
    private AnimationPlayer? _player;

    public DragonInstance(DragonAssets? assets, DragonForm form, RectTransform anchor)
    {
        var (model, clip) = (assets?.GetDragonTier(form).Model3DLr.Load(), assets?.HomeScreenAnimationClip.Load());
        _loading = new AggregatePromise([model, clip], canFail: true);
        _loading.AddFulfilled(_ =>
        {
            if (model?.Payload is { } template && clip?.Payload is { } flight && anchor.IsAlive)
            {
                Show(template.Instantiate(anchor), assets!.HomeScreenScale, flight);
            }
        });
    }

    public void PlayAnim() => _player?.Play(Flight);

    public void Dispose()
    {
        _loading.Cancel();
        _instance?.Destroy();
    }

    private void Show(GameObject instance, float scale, AnimationController flight)
    {
        _instance = instance;
        instance.Layer = RenderLayers.Of(CharactersLayer);
        instance.Transform.LocalScale = new Vector3(scale, scale, 1);
        var puppet = instance.GetComponent<Puppet>()!;
        puppet.HasShadow = false;
        puppet.HasContour = true;
        puppet.CatchesPointer = false;
        _player = instance.AddComponent<AnimationPlayer>();

        // Each has a pace of its own, or all would beat their wings like one.
        _player.Speed = float.Lerp(0.85f, 1.15f, Chance.Dice.NextSingle());
        _player.AddClip(Flight, flight);
        PlayAnim();
    }
}
