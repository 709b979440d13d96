/*
 * Checks how scenes are loaded side by side, replaced, hidden and unloaded, using a program that
 * knows a single small template. The template source is static, so the constructor swaps it before
 * a test and Dispose puts the program's own back for the tests that follow. An additive load has
 * its payload as soon as the call returns, whereas a replacing load finishes only after frames
 * have been run.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;

namespace Kelvar.Game.Tests.Assets;

public sealed class SceneManagerTests : IDisposable
{
    /// <summary>
    /// The canvas lies three levels deep and the component directly on a top object. A lookup among
    /// root components must therefore miss the first and find the second, on "ground".
    /// </summary>
    private const string Meadow = """
        <template name='meadow'>
          <object id='sky'><object id='bird'><canvas id='nest'/></object></object>
          <object id='ground'><component type='VfxAutoKill'/></object>
        </template>
        """;

    private readonly Frames _frames = new();

    public SceneManagerTests() => Templates.Use(TemplateFiles.FromTexts(("meadow", Meadow)));

    public void Dispose()
    {
        Templates.Use(TemplateFiles.OfProgram());
        _frames.Dispose();
    }

    [Fact]
    public void A_scene_that_joins_others_is_shown_hidden_and_unloaded_as_a_whole()
    {
        var active = Stage.Current.ActiveScene;
        var meadow = SceneManager.LoadSceneAsync(new("meadow"), SceneMode.Additive).Payload!;

        Assert.Same(active, Stage.Current.ActiveScene);
        var root = Assert.Single(meadow.Scene.Roots);
        Assert.Equal("SCENE-meadow-ROOT", root.Name);
        Assert.Null(meadow.GetRootComponent<Canvas>());
        Assert.Equal("ground", meadow.GetRootComponent<VfxAutoKill>()!.GameObject.Name);

        var bird = root.Transform.Find("bird")!.GameObject;
        // The bird is never switched itself. It follows because the whole scene hangs below the
        // one root object.
        meadow.SetActive(false);
        Assert.False(bird.ActiveInHierarchy);
        meadow.SetActive(true);
        Assert.True(bird.ActiveInHierarchy);

        meadow.UnloadAsync();
        Assert.False(bird.IsAlive);
        Assert.Null(SceneManager.UnloadSceneAsync("meadow"));
    }

    [Fact]
    public void The_old_scene_is_gone_before_one_that_replaces_it_is_loaded()
    {
        var old = new GameObject("old");
        var loading = SceneManager.LoadSceneAsync(new("meadow"), SceneMode.Single);
        // The old object is dead before a single frame has run, while the new scene still stands
        // at a quarter of its progress.
        Assert.False(old.IsAlive);
        Assert.Equal((false, 0.25f), (loading.IsDone, loading.Progress));

        _frames.Run();
        Assert.Same(loading.Payload!.Scene, Stage.Current.ActiveScene);
        Assert.Null(Stage.Current.FindScene(Stage.EmptyScene));
    }

    [Fact]
    public void New_objects_stand_in_the_scene_of_dragons_that_was_shown_last()
    {
        var (village, terrace) = (Load(), Load());
        // Both scenes come from the same template, so they are told apart by instance and not by
        // name. Terrace is shown, then village, then terrace is hidden, which leaves village as
        // the active one.
        terrace.SetActive(true);
        village.SetActive(true);
        terrace.SetActive(false);
        Assert.Same(village.Scene, Stage.Current.ActiveScene);

        static Meadows Load() => SceneManager.LoadSceneAsync(new("meadow"), SceneMode.Additive, static (scene, root) => new Meadows(scene, root)).Payload!;
    }

    /// <summary>
    /// With no bundle named, a missing scene gives the general reason. With one named, the reason
    /// tells both the bundle and the scene.
    /// </summary>
    [Theory]
    [InlineData("", null, "Cannot load a scene with a null or empty name")]
    [InlineData("nowhere", null, "Could not load Scene or Bundle")]
    [InlineData("meadow", "battle", "The bundle battle brings no scene \"meadow\".")]
    public void A_scene_that_cannot_be_loaded_says_why(string name, string? bundle, string reason) =>
        Assert.Equal(reason, SceneManager.LoadSceneAsync(new(name, bundle), SceneMode.Additive).FailReason);

    private sealed class Meadows(Scene scene, GameObject root) : DragonSceneHandleBase(scene, root);
}
