using Kelvar.Engine;
using System.Numerics;

namespace Kelvar;

/// <summary>A dragon that flies over the village along its anchor's track.</summary>
internal sealed class DragonInstance
{
    private const string Flight = "Flight";
    private const string CharactersLayer = "Characters";

    private readonly GameObject _instance;
    private readonly AnimationPlayer _player;

    public DragonInstance(PuppetModel model, float scale, RectTransform anchor)
    {
        _instance = new GameObject(model.Name, anchor) { Layer = RenderLayers.Of(CharactersLayer) };
        _instance.Transform.LocalScale = new Vector3(scale, scale, 1);
        var puppet = _instance.AddComponent<Puppet>();
        (puppet.Model, puppet.HasShadow, puppet.HasContour, puppet.CatchesPointer) = (model, false, true, false);
        _player = _instance.AddComponent<AnimationPlayer>();

        // Each has a pace of its own, or all would beat their wings like one.
        _player.Speed = float.Lerp(0.85f, 1.15f, Random.Shared.NextSingle());
        _player.AddClip(Flight, Animations.Get("dragon/flight"));
        PlayAnim();
    }

    public void PlayAnim() => _player.Play(Flight);

    public void Dispose() => _instance.Destroy();
}
