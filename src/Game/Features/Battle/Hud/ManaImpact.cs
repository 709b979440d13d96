using Kelvar.Engine;

namespace Kelvar;

/// <summary>Flares up on a dragon's card, in the dragon's colour, when spirit reaches it.</summary>
public sealed partial class ManaImpact : Component
{
    [Authored] private AnimationPlayer _animation;
    [Authored] private Picture _mesh;

    public void SetColor(Color color) => _mesh.Color = color.WithAlpha(_mesh.Color.A);

    public void Play() => _animation.Play();
}
