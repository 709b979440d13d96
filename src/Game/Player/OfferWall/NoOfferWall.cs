namespace Kelvar;

/// <summary>A desktop has no offer wall: it never connects, and no placement ever has anything to show.</summary>
public sealed class NoOfferWall : IOfferWall, IOfferWall.IPlacement
{
    public event Action? Connected { add { } remove { } }

    public event Action<IOfferWall.IPlacement>? ContentReady { add { } remove { } }

    public event Action<IOfferWall.IPlacement>? ContentDismissed { add { } remove { } }

    public bool IsConnected => false;

    public bool IsContentReady => false;

    public IOfferWall.IPlacement CreatePlacement(string name) => this;

    public void Connect(string? key)
    {
    }

    public void SetUserId(string userId)
    {
    }

    public void RequestContent()
    {
    }

    public void ShowContent() => throw new InvalidOperationException("There are no offers to show. Ask first whether some are ready.");
}
