using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has drawn, as the server has told it last.</summary>
public sealed class DraftsModel : IModel
{
    public DraftsStateData? DraftsStateData { get; set; }

    public void Clear()
    {
    }
}
