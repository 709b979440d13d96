using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A speaker in full size, between two black bars.</summary>
public sealed partial class TutorialLargeDialog : TutorialBaseDialog
{
    [Authored] private DialoguePortrait _portrait;

    private ZazAvadadTopBar.Layout? _coveredLayout;

    public void OnSkipPressed()
    {
        if (IsReadable)
        {
            EndDialogue();
        }
    }

    protected override void SetCharacterSprite(DialoguePart part)
    {
        if (AssetDatabase.GetCharacterAsset(part.Character) is { } person)
        {
            _portrait.Show(person, part.GetMood());
        }
    }

    /// <summary>The bar of the menus is higher than the black one in some places, and would look out below it.</summary>
    protected override void OnStart()
    {
        _coveredLayout = ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.CurrentLayout ?? default;
        SetTopBarLayout(default);
    }

    protected override void OnDestroyed()
    {
        if (_coveredLayout is { } layout)
        {
            SetTopBarLayout(layout);
        }
    }

    private static void SetTopBarLayout(ZazAvadadTopBar.Layout layout) =>
        ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarLayout.Invoke(layout);
}
