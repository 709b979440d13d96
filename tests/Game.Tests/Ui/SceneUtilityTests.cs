/*
 * Checks two effects that a scene switches on and must take back: the decorations of promoted art
 * and the ambient light. Each test opens or changes something on the stage, reads the result from
 * the live objects, then undoes it and looks again. xUnit builds a new instance for each test, so
 * both start from a fresh TestStage.
 */
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class SceneUtilityTests : IDisposable
{
    private readonly TestStage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The bow starts inactive and the sparks lie inside it. The Promo variant has to switch the
    /// bow on, and the Normal one off again, after which the lookup finds no Particles.
    /// </summary>
    [Fact]
    public void Art_wears_its_decorations_while_promoted_and_lifts_its_sparks_over_the_popup()
    {
        _stage.Open("""
            <template name="T"><object id="art">
              <component type="ConditionalSceneObjectActivator"><_togglableObjects><item>#bow</item></_togglableObjects></component>
              <component type="ParticlesLayerSwapper"><_particles><item>#sparks</item></_particles></component>
              <component type="PromotableArtTemplate" _promoActivator="#art" _layerSwapper="#art"/>
              <object id="bow" active="false"><object id="sparks"><component type="Particles" effect="sparkles"/></object></object>
            </object></template>
            """);
        var art = _stage.Find<PromotableArtTemplate>("art");

        art.SetupTemplate(new(ArtTemplateVariant.Promo, ArtTemplateContext.Upsell));
        Assert.Equal(SortingLayer.Popups, art.GetComponentInChildren<Canvas>()!.SortingLayer);
        Assert.True(art.IsValid(null));

        art.SetupTemplate(new(ArtTemplateVariant.Normal, ArtTemplateContext.Normal));
        Assert.Null(art.GetComponentInChildren<Particles>());
    }

    [Fact]
    public void A_screen_puts_back_the_light_that_it_found()
    {
        var found = AmbientLightingData.Capture();
        new AmbientLightingData { AmbientMode = AmbientMode.Gradient, AmbientGroundColor = Color.Black }.Apply();
        Assert.Equal((AmbientMode.Gradient, Color.Black), (Stage.Current.Ambient.Mode, Stage.Current.Ambient.GroundColor));

        // The captured values are compared with a newly made AmbientLight, member by member, so
        // this holds only while the stage starts with the default light.
        found.Apply();
        Assert.Equivalent(new AmbientLight(), Stage.Current.Ambient);
    }
}
