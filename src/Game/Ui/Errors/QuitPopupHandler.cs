using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks whether the player really wants to leave, and shows him what waits for his return.</summary>
public sealed partial class QuitPopupHandler : CorePopup
{
    [Authored] private TitleComponentBlock _title;
    [Authored] private GameObject _door;
    [Authored] private GameObject _scene;
    [Authored] private RectTransform _place;
    [Authored] private TextComponentBlock _message;

    private DragonFigure? _figure;

    public Action? OnStayAction { get; set; }

    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    public void Show()
    {
        Application.OpenQuitPopup.Invoke();
        Open();
        _title.ShowWithLocalization("global_quit_title");
        ShowWhoWaits();
    }

    public void OnStay() => Leave();

    /// <summary>He may yet be asked about what he would lose, and stay after all.</summary>
    public void OnQuit()
    {
        if (Leave())
        {
            Stage.Current.AskToClose();
        }
    }

    /// <summary>Nothing that opens later covers it.</summary>
    protected override void OnFrame() => Transform.SetAsLastSibling();

    private void ShowWhoWaits()
    {
        // Before the player is known, nobody does.
        var isKnown = ApplicationFacade.TryGetModel<ExplorationModelV2>(out _);
        var prospect = isKnown ? Prospect.FindForReturn() : null;
        var news = string.Join('\n', new[] { prospect?.Text, isKnown ? TellOfEggs() : null }.OfType<string>());
        _message.Show(news.Length > 0 ? news : LocalizationManager.GetLocalizedValue("global_quit_message"));
        (_door.Active, _scene.Active) = (prospect == null, prospect != null);
        if (prospect != null)
        {
            // The popup is there before the drawings of dragons are, so its template can't hold the figure.
            _figure ??= Templates.Get<DragonFigure>(nameof(DragonFigure)).Instantiate(_place);
            _figure.Show(prospect.Kind, prospect.Tier);
        }
    }

    /// <summary>Those of the nests, and the one that two dragons are having.</summary>
    private static string? TellOfEggs()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var bred = player.BreedSpots.Values.Where(static spot => spot.InProgress).ToList();
        return player.Hatchery.IsHatchCollectReady() || bred.Exists(static spot => spot.IsDone) ? LocalizationManager.GetLocalizedValue("global_quit_hatched")
            : player.Hatchery.GetNextToHatch() != null || bred.Count > 0 ? LocalizationManager.GetLocalizedValue("global_quit_egg")
            : null;
    }

    private bool Leave()
    {
        if (!Close())
        {
            return false;
        }

        Application.CloseQuitPopup.Invoke();
        OnStayAction?.Invoke();
        return true;
    }
}
