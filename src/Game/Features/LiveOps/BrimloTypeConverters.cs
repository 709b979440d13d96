using Kelvar.Data;
using Ombrel.LiveOps.Serialization;

namespace Kelvar;

/// <summary>Teaches the reader of live events the game's own types.</summary>
public static class BrimloTypeConverters
{
    /// <summary>To be called before the first event is read.</summary>
    public static void RegisterBrimloTypeConverters()
    {
        RegisterReference<DragonData>();
        RegisterReference<IntCurveData>();
        RegisterReference<TieredQuestData>();
        RegisterReference<RewardTypeData>();
        ConverterFactoryDatabase.Register<LocalizationAssetReference>(new LocalizationReferenceConverter());
        ConverterFactoryDatabase.Register<InterstitialTemplateAssetReference>(new InterstitialTemplateReferenceConverter());
    }

    private static void RegisterReference<TData>() where TData : class, IComponent =>
        ConverterFactoryDatabase.Register<DataReference<TData>>(new BrimloDataReferenceConverter<TData>());
}
