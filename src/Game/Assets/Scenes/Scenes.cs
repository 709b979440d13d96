namespace Kelvar;

/// <summary>The scenes of the game.</summary>
public static class Scenes
{
    public static readonly SceneDef Splash = new("SplashScreen");

    public static readonly SceneDef HomeScreen2D = new("HomeScene", "scenes/homescreen2d");
}
