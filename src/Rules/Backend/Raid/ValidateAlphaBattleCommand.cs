/*
 * Answers ValidateAlphaBattleRequest with raids, an error or both, as each is optional. The event
 * passes them in that order, and a listener has to expect null for either.
 */
using Kelvar.Core;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Whether a raid battle may be entered.</summary>
[SfcServerEvent("n.guild.alpha_battle_validated")]
public sealed class ValidateAlphaBattleCommand : SfcServerEvent
{
    [SfcParameter("error", optional: true)] public BackendError? Error { get; set; }
    [SfcParameter("sgd", optional: true)] public WorldAlphaData.GuildWorldAlphaData? GuildWorldAlphaStorage { get; set; }

    public static BusEvent<WorldAlphaData.GuildWorldAlphaData?, BackendError?> AlphaBattleValidated { get; } = new();
}
