namespace Kelvar;

/// <summary>What a floating icon shows and does. Each building has its own.</summary>
public interface IWorldMapIcon
{
    /// <summary>The icon comes into sight.</summary>
    void OnActivated();

    void UpdateVisuals();

    /// <summary>Whether the icon has used the tap. If not, the tap opens the building.</summary>
    bool HandleTap();
}

/// <summary>How much there is to collect. The icon's animation knows them by their numbers.</summary>
public enum ResourceState
{
    Empty = 0,
    HalfFull = 1,
    Full = 2,
    OverFull = 3,
}
