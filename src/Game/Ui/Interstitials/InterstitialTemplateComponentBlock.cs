using System.Reflection;

namespace Kelvar;

/// <summary>Shows those elements of the interstitial popup that the template of an interstitial lists.</summary>
public sealed partial class InterstitialTemplateComponentBlock : ComponentBlockBase
{
    private static readonly FieldInfo[] ElementFields = Array.FindAll(
        typeof(InterstitialGenericPopupView).GetFields(BindingFlags.Instance | BindingFlags.NonPublic),
        static field => field.IsDefined(typeof(InterstitialElementAttribute)));

    private readonly Dictionary<string, List<IInterstitialElement>> _templateElements = [];

    /// <summary>The elements by the names under which templates list them.</summary>
    public static Dictionary<string, IInterstitialElement> CollectElements(InterstitialGenericPopupView view) =>
        ElementFields.ToDictionary(static field => field.Name, field => (IInterstitialElement)field.GetValue(view)!);

    public void InitializeTemplates(IEnumerable<string?> templateIds, InterstitialGenericPopupView view)
    {
        _templateElements.Clear();
        var elements = CollectElements(view);
        foreach (var template in templateIds.Select(AssetDatabase.GetInterstitialTemplate).OfType<InterstitialTemplateAsset>())
        {
            PopulateTemplateInfo(template, elements);
        }
    }

    /// <summary>An interstitial whose template isn't known has the fallback from then on.</summary>
    public void Show(InterstitialElementInfo info)
    {
        if (!_templateElements.ContainsKey(info.EventData.TemplateId ?? ""))
        {
            info.EventData.TemplateId = AssetDatabase.FallbackInterstitial;
        }

        Show();
        _templateElements.GetValueOrDefault(info.EventData.TemplateId!)?.ForEach(element => element.Show(info));
    }

    public override void ResetState()
    {
        foreach (var element in _templateElements.Values.SelectMany(static elements => elements))
        {
            element.HideAndReset();
        }
    }

    /// <summary>A template may be newer than the game and list elements that it doesn't have.</summary>
    private void PopulateTemplateInfo(InterstitialTemplateAsset asset, Dictionary<string, IInterstitialElement> availableElements) =>
        _templateElements.TryAdd(asset.Id, [.. asset.ActiveComponentBlocks.Where(availableElements.ContainsKey).Select(name => availableElements[name])]);
}
