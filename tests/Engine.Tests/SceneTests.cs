/*
 * Follows objects through scene loads: a normal load removes the old ones except those marked to
 * survive, while an additive load leaves the active scene as it is.
 */
namespace Kelvar.Engine.Tests;

public sealed class SceneTests : IDisposable
{
    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void A_new_scene_takes_the_place_of_the_old_one_but_not_of_what_survives()
    {
        Templates.Use(TemplateFiles.FromTexts(("village", "<template name='village'><object id='houses'/><object id='sky'/></template>")));
        var old = new GameObject("old");
        var kept = new GameObject("kept");
        kept.SurviveSceneLoads();

        var village = _test.Stage.LoadScene("village")!.Scene;
        var fog = _test.Stage.LoadScene(Stage.EmptyScene, SceneMode.Additive)!.Scene;

        Assert.Equal(["houses", "sky"], village.Roots.Select(root => root.Name));
        Assert.Same(village, new GameObject("new").Scene);
        Assert.False(old.IsAlive);
        Assert.True(kept.IsAlive);

        // With the village unloaded, the scene that was added becomes the active one. An unknown
        // name gives null instead of an exception.
        _test.Stage.UnloadScene(village);
        _test.Run();
        Assert.Same(fog, _test.Stage.ActiveScene);
        Assert.Null(_test.Stage.LoadScene("nowhere"));
    }
}
