using Kelvar.Engine;

namespace Kelvar;

/// <summary>A building in the village scene, with a look for the time before it is unlocked.</summary>
public partial class WorldMapSceneNodeView : Component
{
    [Authored] private GameObject? _locked;
    [Authored] private GameObject? _unlocked;

    public virtual void SetLockedState(bool locked)
    {
        _locked?.Active = locked;
        _unlocked?.Active = !locked;
    }
}
