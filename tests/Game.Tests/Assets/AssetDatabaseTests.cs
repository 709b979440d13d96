/*
 * Checks that the lookups of art and effects find what the bundles and templates hold, that
 * unknown keys lead to the fallbacks, and that the content check reports broken references.
 * AssetDatabase and Templates are shared by the whole process, so what was found earlier is
 * forgotten before each test, and the program's own templates are put back after it. Exchange
 * swaps a manifest for a small one when a test needs to know exactly which records exist.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Assets;

public sealed class AssetDatabaseTests : IDisposable
{
    private readonly TestStage _stage = new();

    public AssetDatabaseTests() => AssetDatabase.Forget();

    public void Dispose()
    {
        // The templates go back first, so that Forget also drops what was found among the
        // exchanged ones.
        Templates.Use(TemplateFiles.OfProgram());
        AssetDatabase.Forget();
        _stage.Dispose();
    }

    [Fact]
    public void Every_dragon_has_its_own_art_in_every_form_and_an_unknown_one_that_of_the_fallback()
    {
        // Only names of the shape "id/baby" are taken, which counts each dragon once. Comparing
        // both sorted lists finds art without an entry as well as an entry without art.
        var drawn = AssetBundles.NamesIn("dragons").Select(name => name.Split('/')).Where(parts => parts is [_, "baby"]).Select(parts => parts[0]);
        Assert.Equal(drawn.Order(), AssetDatabase.DragonIds.Order());
        foreach (var id in AssetDatabase.DragonIds)
        {
            Assert.StartsWith(id, AssetDatabase.GetDragon(id)!.AdultPortrait.LoadSync()!.Name);
            Assert.All(Enum.GetValues<DragonForm>(), form => Assert.Equal($"{id}/{form.ToString().ToLowerInvariant()}", ModelOf(id, form)));
        }

        // The form 9 is no member of the enum, so both the id and the form have to fall back here.
        Assert.Equal("_FallbackDragon/shortwing", ModelOf("nobody", (DragonForm)9));
        // For the same unknown dragon the context decides whether there is an animation
        // controller: none in Gacha, one in Nurturing.
        Assert.Null(DragonAssetUtility.LoadDragon("nobody", DragonForm.Baby, DragonAssetUtility.Context.Gacha).Payload!.Controller);
        Assert.NotNull(DragonAssetUtility.LoadDragon("nobody", DragonForm.Baby, DragonAssetUtility.Context.Nurturing).Payload!.Controller);
        Assert.Equal("Dragon assets are null", DragonAssetUtility.LoadDragon((DragonAssets?)null, DragonForm.Baby, default).FailReason);

        // Goes all the way from loading to an instantiated puppet, so it names the model that
        // would really be shown.
        static string ModelOf(string id, DragonForm form) =>
            DragonAssetUtility.LoadDragon(id, form, DragonAssetUtility.Context.Battle).Payload!.Template.Instantiate().GetComponent<Puppet>()!.Model!.Name;
    }

    [Fact]
    public void The_content_has_every_tile_every_card_and_the_fallbacks()
    {
        // Any is no colour of a tile, and GetTile gives null for it further down.
        var colors = Enum.GetValues<TileColor>().Where(color => color != TileColor.Any).ToList();
        var tiles = Enum.GetValues<TileType>().SelectMany(type => colors.Select(color => AssetDatabase.TileSet.GetTile(type, color)!.Sprite));
        Assert.Equal(25, tiles.Distinct().Count());
        Assert.Equal("battle/gem_purple_row", AssetDatabase.TileSet.GetTile(TileType.Row, TileColor.Purple)!.Sprite.Name);
        Assert.Null(AssetDatabase.TileSet.GetTile(TileType.Row, TileColor.Any));

        // The classes are listed in the order of the colours in the enum, so a reordering of
        // TileColor breaks this check. Invalid gets Blue, a second time.
        Assert.Equal([.. colors, TileColor.Blue],
            new[] { DragonClass.Defender, DragonClass.Tactical, DragonClass.Cunning, DragonClass.Savage, DragonClass.Valorous, DragonClass.Invalid }
                .Select(kind => AssetDatabase.GetDragonsCardAssets(kind)!.TileColor));
        Assert.Equal("Fallback", AssetDatabase.GetAbilityVfx("unknown")!.Id);
        Assert.Equal(DragonBehaviourType.Damage, AssetDatabase.GetBattleEffectIcon((DragonBehaviourType)999)!.EffectType);
        Assert.Equal("_FallbackTemplate", AssetDatabase.GetInterstitialTemplate(null)!.Id);
    }

    /// <summary>
    /// A picture missing from the table gives null through the conditional access, so the failure
    /// shows its name and does not end in an exception.
    /// </summary>
    [Fact]
    public void Every_picture_of_the_village_stands_in_the_table_of_templates() => Assert.All(
        AssetBundles.NamesIn("templates/village/pictures"),
        name => Assert.Equal(name, AssetDatabase.TemplateAsset.GetTemplate(name)?.AssetName));

    [Fact]
    public void A_manifest_gives_what_can_be_loaded_and_refuses_a_name_that_it_lacks()
    {
        // The same picture is listed under two bundles, yet LoadAll is expected to give it once.
        var manifest = _stage.Open("""
            <template name='List'><component type='AssetManifest'><_assets>
              <item assetName='icons/egg' bundleName='ui/core'/><item assetName='icons/egg' bundleName='battle'/>
            </_assets></component></template>
            """).GetComponent<AssetManifest>()!;

        Assert.Equal([Sprites.Get("icons/egg")], manifest.LoadAll<Sprite>().Payload!);
        // The last part of a name is not enough: the entry is "icons/egg", and "egg" is refused.
        Assert.Equal("Could not find asset 'egg' in manifest", Assert.Throws<KeyNotFoundException>(() => manifest.Load<Sprite>("egg")).Message);
    }

    /// <summary>
    /// An exact id wins. Otherwise the ending is dropped, so AB_MH7_2 becomes AB_MH7, and if that
    /// is missing too the fallback is used. Case matters, which is why ab_mh7_2 finds nothing.
    /// </summary>
    [Theory]
    [InlineData("AB_MH7_1", "AB_MH7_1")]
    [InlineData("AB_MH7_2", "AB_MH7")]
    [InlineData("ab_mh7_2", "Fallback")]
    [InlineData("AB_MH8_2", "Fallback")]
    public void A_single_hit_looks_like_its_ability(string id, string expected)
    {
        Exchange("_AbilityVfxsManifest", "AbilityVfxAssets", "id='AB_MH7'", "id='AB_MH7_1'", "id='Fallback'");
        Assert.Equal(expected, AssetDatabase.GetAbilityVfx(id)!.Id);
    }

    /// <summary>
    /// Sizes 4 and 6 both get the bar for 5, and 4 gets it although 3 is as near. There is an alpha
    /// bar only for 3, so an alpha bar of 4 is an ordinary one. For 9 no numbered bar is near
    /// enough, and the one without a number is used.
    /// </summary>
    [Theory]
    [InlineData(4, true, "healthBar5")]
    [InlineData(6, false, "healthBar5")]
    [InlineData(3, true, "healthBarAlpha3")]
    [InlineData(3, false, "healthBar3")]
    [InlineData(9, true, "healthBar")]
    public void A_health_bar_is_of_the_nearest_size(int size, bool isAlpha, string expected)
    {
        // Badge serves as the effect of each record, since only the ids are compared.
        Exchange("_BattleVfxsManifest", "BattleVfxAssets", [.. new[] { "", "3", "5", "Alpha3" }.Select(end => $"id='healthBar{end}' vfx='Badge'")]);
        Assert.Equal(expected, AssetDatabase.GetHealthBarVfx(size, isAlpha)!.Id);
    }

    /// <summary>
    /// One way of going wrong in each case: a misspelt picture, a required value left out, a
    /// misspelt template, and a template that exists but lacks the component asked for.
    /// </summary>
    [Theory]
    [InlineData("type='CharacterAsset' characterSprite='icons/coim'", "There is no Sprite named \"icons/coim\".")]
    [InlineData("type='CharacterAsset'", "CharacterAsset needs CharacterSprite.")]
    [InlineData("type='BattleVfxAssets' id='a' vfx='Badgr'", "There is no template \"Badgr\".")]
    [InlineData("type='GlobalPoolRegister' _errorPopupTemplate='ErrorPopupHandler' _dragonCardTemplate='DragonCard' _miscCardTemplate='MiscCard' "
        + "_resourceCardTemplate='Badge'", "Badge has no ResourceCardUI.")]
    public void The_content_check_finds_a_reference_that_leads_nowhere(string attributes, string mistake)
    {
        // The line break puts the component on the second line, which is the line the message must
        // name.
        var problems = Templates.Check(TemplateFiles.OfProgram().With("Table", $"<template name='Table'>\n<component {attributes}/></template>"));

        var problem = Assert.Single(problems, problem => problem.File == "Table.xml");
        Assert.StartsWith($"Table.xml:2: {mistake}", problem.ToString());
    }

    /// <summary>
    /// Gives each record a template of its own, R0, R1 and so on, and replaces the manifest by one
    /// that lists only these. Call it before the first lookup of the test, so that nothing from the
    /// old manifest has been found yet.
    /// </summary>
    private static void Exchange(string manifest, string type, params string[] records)
    {
        var files = TemplateFiles.OfProgram();
        foreach (var (at, attributes) in records.Index())
        {
            // With changes the set of files itself, so its result can be ignored here.
            files.With($"R{at}", $"<template name='R{at}'><component type='{type}' {attributes}/></template>");
        }

        var items = string.Concat(records.Select((_, at) => $"<item assetName='R{at}'/>"));
        Templates.Use(files.With(manifest, $"<template name='{manifest}'><component type='AssetManifest'><_assets>{items}</_assets></component></template>"));
    }
}
