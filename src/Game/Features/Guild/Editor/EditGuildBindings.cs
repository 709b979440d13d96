using Kelvar.Engine;
using OmbrelNet.WebServices;

namespace Social;

/// <summary>What the controller can do to the guild editor. A warning is the key of a text; none hides it.</summary>
public sealed record EditGuildBindings(
    Action<string> SetAlias,
    Action<string> SetDescription,
    Action<string> SetConfirmButtonText,
    Action<string?> ShowAliasWarning,
    Action<string?> ShowDescriptionWarning,
    Action<Sprite> SetIcon,
    Action<bool> EnableSpinner,
    Action<bool> EnableConfirm,
    Action<bool> EnableAlias,
    Action Close);

/// <summary>What the guild editor shows, and whom it calls.</summary>
/// <param name="DefaultLocation">Like that of a selection, an index into <paramref name="Locations"/>.</param>
public sealed record EditGuildParameters(
    EditGuildInfo Info,
    List<string> Locations,
    int DefaultLocation,
    bool ShowDelete,
    bool ShowGuildType,
    Action OnEditIcon,
    Action OnConfirm,
    Action OnDelete,
    Action<string> OnNameChanged,
    Action<int> OnLocationSelection,
    Action<string> OnDescriptionChanged,
    Action<GuildType> OnGuildTypeChanged);
