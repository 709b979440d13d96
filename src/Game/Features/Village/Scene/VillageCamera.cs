using Kelvar.Engine;

namespace Kelvar;

/// <summary>Leans a little towards the pointer, so that the village gets depth.</summary>
public sealed partial class VillageCamera : Component
{
    /// <summary>The layers are drawn this far beyond both edges of the stage, in units.</summary>
    private const float Reach = 32;

    private const float Pace = 2.5f;
    private const float Rest = 0.1f;

    private readonly List<ParallaxLayer> _layers = [];
    private float _place;

    /// <summary>Lets something outside the scene move along, such as the buttons over the buildings.</summary>
    public void Carry(IEnumerable<ParallaxLayer> layers)
    {
        foreach (var layer in layers.Except(_layers).ToList())
        {
            _layers.Add(layer);
            layer.Follow(_place);
        }
    }

    protected override void OnCreated() => Carry(GetComponentsInChildren<ParallaxLayer>(includeInactive: true));

    /// <summary>It comes to rest soon: still pictures are sharper and cost less.</summary>
    protected override void OnFrame()
    {
        var goal = Reach * Math.Clamp(Stage.Current.Pointer.Position.X / (StageSpace.Size.X / 2), -1, 1);
        if (goal == _place)
        {
            return;
        }

        var next = goal + ((_place - goal) * MathF.Exp(-Pace * FrameTime.DeltaTime));
        _place = MathF.Abs(next - goal) < Rest ? goal : next;
        for (var i = _layers.Count - 1; i >= 0; i--)
        {
            if (_layers[i].IsAlive)
            {
                _layers[i].Follow(_place);
            }
            else
            {
                _layers.RemoveAt(i);
            }
        }
    }
}
