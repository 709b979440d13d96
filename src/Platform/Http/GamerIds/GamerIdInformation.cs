/*
 * Holds the player's own name, its status, the icon and the remaining tries in one object, offered
 * through one interface for reading and another for updating. The narrower update methods go
 * through Update, which stores all four values before it raises at most one PropertyChanged. A
 * listener such as GamerIdInformationCache can therefore read the whole new state from within its
 * handler.
 */
using System.ComponentModel;
using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices
{
    /// <summary>The player's public name, as far as it is known.</summary>
    public interface IGamerIdInformation : INotifyPropertyChanged
    {
        string GamerId { get; }

        GamerIdState Status { get; }

        long IconId { get; }

        /// <summary>How often he may still change it.</summary>
        short RemainingTries { get; }
    }

    public interface IGamerIdInformationUpdater
    {
        void UpdateStatus(GamerIdState status);

        void UpdateIconId(long iconId);

        /// <summary>
        /// Takes the new count, not a difference; GetGamerIdChangeState works out the count less
        /// one itself.
        /// </summary>
        void UpdateRemainingTries(short remainingTries);

        /// <summary>What is not given stays as it is, but for the name.</summary>
        void Update(string? gamerId, GamerIdState? status = null, long? iconId = null, short? remainingTries = null);
    }
}

namespace OmbrelNet.WebServices.Implementation
{
    [Service(typeof(IGamerIdInformation))]
    [Service(typeof(IGamerIdInformationUpdater))]
    public sealed class GamerIdInformation : NotifyPropertyChanged, IGamerIdInformation, IGamerIdInformationUpdater
    {
        public string GamerId { get; private set; } = "";

        public GamerIdState Status { get; private set; }

        public long IconId { get; private set; }

        public short RemainingTries { get; private set; }

        /// <summary>
        /// Null keeps the present name here, while Update turns null into an empty one.
        /// </summary>
        public void UpdateGamerId(string? gamerId) => Update(gamerId ?? GamerId);

        /// <summary>
        /// Hands the present name along, because Update would clear it if given null.
        /// </summary>
        public void UpdateStatus(GamerIdState status) => Update(GamerId, status);

        public void UpdateIconId(long iconId) => Update(GamerId, iconId: iconId);

        public void UpdateRemainingTries(short remainingTries) => Update(GamerId, remainingTries: remainingTries);

        /// <summary>Announces one change by its name, and several together by the empty name.</summary>
        public void Update(string? gamerId, GamerIdState? status = null, long? iconId = null, short? remainingTries = null)
        {
            // Taken before anything is written, as the comparison below needs the earlier values.
            var old = (GamerId, Status, IconId, RemainingTries);
            (GamerId, Status) = (gamerId ?? "", status ?? Status);
            (IconId, RemainingTries) = (iconId ?? IconId, remainingTries ?? RemainingTries);
            // Each line adds a name or nothing. Going from ("", NotFound, 0, 3) to ("Ann",
            // Validated, 0, 3) gives GamerId and Status, so the empty name is raised; a new icon
            // alone gives just IconId.
            string[] changed =
            [
                .. old.GamerId != GamerId ? [nameof(GamerId)] : Array.Empty<string>(),
                .. old.Status != Status ? [nameof(Status)] : Array.Empty<string>(),
                .. old.IconId != IconId ? [nameof(IconId)] : Array.Empty<string>(),
                .. old.RemainingTries != RemainingTries ? [nameof(RemainingTries)] : Array.Empty<string>(),
            ];
            // Setting equal values stays silent, so a listener that writes back what it has read
            // starts no endless round.
            if (changed.Length > 0)
            {
                // By the convention of INotifyPropertyChanged the empty name stands for all
                // properties, so a listener that filters by name must accept it too.
                RaisePropertyChanged(changed is [var only] ? only : "");
            }
        }
    }
}
