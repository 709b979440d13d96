namespace Kelvar;

/// <summary>A scene and the bundle that holds it; none for the scenes that the program itself brings along.</summary>
public sealed record SceneDef(string SceneName, string? SceneBundle = null)
{
    public bool IsDataValid() => !string.IsNullOrEmpty(SceneName) && !string.IsNullOrEmpty(SceneBundle);
}
