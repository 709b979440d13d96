/*
 * Starts the game on shipped files that were deleted, cut short or published damaged, and checks
 * that it carries on and warns once for each loss. A file must be spoiled before the start,
 * because the game reads it from then on. The tests then use what depends on the file, such as a
 * sound, a picture or a tile, and count the warnings collected by the game.
 */
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using static Kelvar.Game.Tests.Assets.AssetGame;

namespace Kelvar.Game.Tests.Assets;

public sealed class ShippedBundleTests : IDisposable
{
    private readonly AssetGame _test = new();

    public void Dispose() => _test.Dispose();

    [Theory]
    [InlineData("AssetBundles/dragons", true)]
    [InlineData("AssetBundles/audio/music", false)]
    [InlineData("AssetBundles/audio/effects", true)]
    [InlineData("AssetBundles/localization", false)]
    [InlineData("AssetBundles/assetdatabase", true)]
    [InlineData(BundleKeys.EmbeddedManifestName, false)]
    [InlineData(BundleKeys.InlineManifestPath, true)]
    public void The_village_opens_without_a_file_that_is_missing_or_cut_short_which_is_told_once(string name, bool isThere)
    {
        var file = _test.ShippedFile(name);
        if (isThere)
        {
            // Dropping the last ten bytes leaves a file that exists and can be opened but ends too
            // early, which is a different failure from a missing one.
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..^10]);
        }
        else
        {
            File.Delete(file);
        }

        _test.Start();
        // The sound and the thirty frames give files that are first needed after the start their
        // chance to fail before the warnings are counted.
        ApplicationFacade.GetManager<AudioManager>().PlayAudioEventOneOff(AudioEvents.Rewards.GetReveal());
        _test.Game.Stage.Run(frames: 30);

        // Exactly one warning may exist in all, and it must name the full path. A second complaint
        // about the same file, or one about another file, fails the test.
        Assert.Contains(Path.GetFullPath(file), Assert.Single(_test.Game.Warnings));
    }

    [Fact]
    public void Without_its_village_the_game_says_so_and_opens_at_the_next_try_when_it_is_back()
    {
        var file = _test.ShippedFile("AssetBundles/scenes/homescreen2d");
        File.Move(file, file + ".away");
        _test.Game.Start();
        _test.Game.RunUntil(() => Error != null);
        Assert.Single(_test.Game.Warnings, line => line.Contains(file));
        _test.Game.TakeErrors();

        // The file has to be back before the popup is closed, since closing it sets off the next
        // try.
        File.Move(file + ".away", file);
        Error!.ClosePopup();
        _test.Game.RunUntil(() => IsHome);
    }

    [Fact]
    public void The_drawings_of_a_lost_bundle_show_the_stand_in()
    {
        File.Delete(_test.ShippedFile("AssetBundles/battle"));
        _test.Start();

        var gem = _test.Game.Stage.Open("<template name='Gem'><picture id='gem' art='battle/gem_red'/></template>").GetComponentInChildren<Picture>()!;
        // The art counts as ready although its bundle is gone, so nothing that waits for the
        // picture is held up.
        Assert.True(gem.Art!.IsReady);
        Assert.NotNull(AssetDatabase.TileSet.GetTile(Battle.TileType.Bomb, TileColor.Blue));
        Assert.StartsWith("Error loading asset bundle: URL=", AssetDatabase.GetDragonsCardAssets(TileColor.Red)!.Gem.Load()!.FailReason);
        // The picture, the tile and the card all lead to the lost bundle, yet only one warning
        // results.
        Assert.Single(_test.Game.Warnings);
    }

    [Fact]
    public void An_asset_that_is_missing_or_damaged_fails_with_its_reason_which_is_told_once()
    {
        // Each of these assets can be found but not read: a template that breaks off inside its
        // tag, and files of one or two bytes.
        _test.Publish("fair", ("templates/Torn", "<template name='Torn'"u8.ToArray()), ("dragons/torn/baby", [1, 2]), ("animations/torn", [3]), ("effects/torn", [4]));
        _test.Start();
        _test.Finish(BundleManager.GetBundle("fair"));

        // The second round repeats the same six requests. Six warnings at the end, and not twelve,
        // show that a repeated failure stays quiet.
        for (var time = 0; time < 2; time++)
        {
            Assert.Equal("Could not load asset <icons/coin> of type Sprite from bundle fair", AssetManager.GetAsset<Sprite>("icons/coin", "fair").FailReason);
            Assert.Null(AssetManager.GetAssetSync<Label>("RewardCard"));
            Assert.Null(AssetManager.GetAssetSync<GameObject>("Torn"));
            Assert.Null(AssetManager.GetAssetSync<GameObject>("torn/baby"));
            Assert.Null(AssetManager.GetAssetSync<AnimationController>("torn"));
            Assert.Null(AssetManager.GetAssetSync<ParticleEffect>("torn"));
        }

        Assert.Equal(6, _test.Game.Warnings.Count);
    }
}
