/*
 * Serves the start of a game session: InitHandler stores the language and answers with the version
 * of the options and the hashes of the content databases. The other handlers give those hashes
 * again, a single database by its id, and online options one at a time or in a batch. Databases
 * and hashes come from the world's served content, options from PlayerOptions, which is given the
 * session as well as the key.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>Opens the game's session, and tells which content there is.</summary>
internal sealed class InitHandler : CommandHandler<InitRequest, InitResponse>
{
    private const string Version = "1.0.0";

    protected override InitResponse Handle(InitRequest request, Session session)
    {
        // The choice is written to the account, so each init replaces the language of the one
        // before.
        session.ChangeAccount(account => account.Language = Account.ChooseLanguage(request.Language));
        session.Push(Milestones.Announce(session));
        CheatGate.Tell(session.Account, session.World);
        return new InitResponse
        {
            Status = "ready",
            OnlineOptionsVersion = session.World.Content.Served.OptionsVersion,
            ServerExtensionVersion = Version,
            DatabaseHashes = new(session.World.Content.Served.Hashes),
        };
    }
}

/// <summary>
/// Gives the same hashes as InitHandler, without its changes to the account and its pushes.
/// </summary>
internal sealed class GetDatabaseManifestHandler : CommandHandler<GetDatabaseManifestRequest, GetDatabaseManifestResponse>
{
    protected override GetDatabaseManifestResponse Handle(GetDatabaseManifestRequest request, Session session) =>
        new() { DatabaseHashes = new(session.World.Content.Served.Hashes) };
}

/// <summary>
/// Sends the pieces of one content database together with its hash.
/// </summary>
internal sealed class GetDatabaseHandler : CommandHandler<GetDatabaseRequest, GetDatabaseResponse>
{
    protected override GetDatabaseResponse Handle(GetDatabaseRequest request, Session session)
    {
        // Served is read once, so that the pieces and the hash come from the same content.
        var content = session.World.Content.Served;
        // An unknown id has to be caught here, as the lookup in Hashes below would throw an
        // exception that is no CommandException.
        var pieces = content.GetDatabase(request.OptionId)
            ?? throw new CommandException($"There is no content database \"{request.OptionId}\".", CommandException.ServerError);
        return new GetDatabaseResponse { Hash = content.Hashes[request.OptionId], TruncatedDatabase = pieces };
    }
}

/// <summary>
/// A single option that isn't found is an error, unlike in the batch below, where the key is just
/// missing from the answer.
/// </summary>
internal sealed class OnlineOptionHandler : CommandHandler<OnlineOptionsReadRequest, OnlineOptionsReadResponse>
{
    protected override OnlineOptionsReadResponse Handle(OnlineOptionsReadRequest request, Session session) => new()
    {
        Key = request.Key,
        Value = PlayerOptions.Find(request.Key ?? "", session)
            ?? throw new CommandException($"There is no online option \"{request.Key}\".", CommandException.ServerError),
    };
}

/// <summary>Hands out the configuration. Keys that are not known are left out.</summary>
internal sealed class OnlineOptionsHandler : CommandHandler<OnlineOptionsReadBatchRequest, OnlineOptionsReadBatchResponse>
{
    /// <summary>
    /// Each key is looked up for itself and the answer keeps their order: of three keys with the
    /// second unknown, the first and third come back. No keys give an empty batch.
    /// </summary>
    protected override OnlineOptionsReadBatchResponse Handle(OnlineOptionsReadBatchRequest request, Session session) => new()
    {
        Batch =
        [
            .. from key in request.Key ?? []
               let value = PlayerOptions.Find(key, session)
               where value != null
               select new BasicOnlineOption { Key = key, Value = value },
        ],
    };
}
