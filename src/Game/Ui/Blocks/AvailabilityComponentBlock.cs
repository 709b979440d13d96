using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells where a dragon can be had, with a button where the player can do something about it right now.</summary>
public sealed partial class AvailabilityComponentBlock : ComponentBlockBase
{
    private const string Prefix = "global_bod_availability_";

    private static readonly (Availability Source, string Name)[] NamedSources =
        [(Availability.Draft, "draft"), (Availability.Hatchery, "hatch"), (Availability.Breedery, "breed")];

    [Authored] private GameObject _breedingIcon;
    [Authored] private GameObject _breedingLock;
    [Authored] private TextComponentBlock _title;
    [Authored] private TextComponentBlock _description;
    [Authored] private ConfirmationButtonBlock _confirmButton;

    private static bool CanJoinVip => ApplicationFacade.GetModel<PlayerModel>() is var player
        && player.IsFeatureAvailable(Feature.Subscription)
        && player.IsFeatureUnlocked(Feature.Subscription)
        && player.SubscriptionData?.IsSubscribed() != true;

    /// <param name="isGreen">Whether the player has the parents to breed it.</param>
    /// <param name="buttonAction">None for no button.</param>
    /// <param name="places">Where it can be won at the moment, if anywhere.</param>
    /// <param name="isBreederyOpen">Until then the button only tells when it opens.</param>
    public void Show(Availability availability, bool isGreen, Action? buttonAction, string? places = null, bool isBreederyOpen = true)
    {
        _title.ShowWithLocalization(Prefix + "Title");
        ShowDescription(availability, places);
        var canBreed = availability.HasFlag(Availability.Breedery);
        (_breedingIcon.Active, _breedingLock.Active) = (canBreed && isGreen && isBreederyOpen, canBreed && !isBreederyOpen);
        if (buttonAction != null && canBreed)
        {
            var color = !isBreederyOpen ? Swatches.Buttons.GetConfirmBlocked() : isGreen ? Swatches.Buttons.GetConfirmActive() : Swatches.Buttons.GetDefault();
            _confirmButton.ShowButton(new(buttonAction, "global_bod_breed_btn_state2", null, color));
        }
        else if (buttonAction != null && availability.HasFlag(Availability.Vip) && CanJoinVip)
        {
            _confirmButton.ShowButton(new(buttonAction, "global_vip_join_btn", null, Swatches.Buttons.GetVip()));
        }
        else
        {
            _confirmButton.Hide();
        }

        Show();
    }

    public void ShowDescription(Availability availability, string? places = null) => _description.Show(Describe(availability, places));

    public override void ResetState() => HideAndReset(_description, _confirmButton);

    /// <summary>Events and quests have no names here, so a dragon that only they bring counts as special.</summary>
    private static string Describe(Availability availability, string? places)
    {
        if (availability.HasFlag(Availability.Vip))
        {
            return Localize("vip");
        }

        var sources = availability.HasFlag(Availability.AlphaChest) ? Localize("clans")
            : availability.HasFlag(Availability.ArenaShop) ? Localize("arena")
            : availability.HasFlag(Availability.Map) ? Localize("map")
            : string.Join(", ", NamedSources.Where(named => availability.HasFlag(named.Source)).Select(named => Localize(named.Name)).Prepend(places).OfType<string>());
        return sources.Length > 0 ? Numbers.Fill(Localize("desc1"), sources) : LocalizationManager.GetLocalizedValue("global_bod_popup_special");
    }

    private static string Localize(string name) => LocalizationManager.GetLocalizedValue(Prefix + name);
}
