/*
 * Checks how ErrorModel turns an exception into an ErrorType, and an ErrorType into the text keys
 * of the message shown to the player. Exceptions are often wrapped in others, so the table below
 * pairs nested ones with the cause that has to be found. A ban also leaves its end in the static
 * EndOfBan. The last test compares the keys with the English texts the game ships.
 */
using System.Net.Sockets;
using System.Text.Json;
using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Core;

public sealed class ErrorModelTests
{
    private static readonly DateTimeOffset Tomorrow = new(2030, 1, 2, 3, 4, 5, TimeSpan.Zero);

    /// <summary>
    /// An outer exception with a type of its own decides at once, as LoginUnavailableException
    /// does. A general one such as LoginException or AggregateException gives way to its inner
    /// exception, and with nothing known inside the result is Unknown. A null exception is Unknown
    /// too.
    /// </summary>
    public static TheoryData<Exception?, ErrorType> Exceptions => new()
    {
        { null, ErrorType.Unknown },
        { new LoginException("refused"), ErrorType.Unknown },
        { new LoginUnavailableException("full"), ErrorType.LoginUnavailable },
        { new AggregateException(new DisconnectionKickException()), ErrorType.DisconnectionKick },
        { new DisconnectionException(new SocketException()), ErrorType.DisconnectionSocket },
        { new LoginException("unreadable", new JsonException()), ErrorType.StatusConnectivity },
        { new HandshakeException("cut short", new IOException()), ErrorType.DisconnectionSocket },
        { new LoginException("refused", new DisconnectionTimeOutException()), ErrorType.DisconnectionTimeOut },
    };

    /// <summary>
    /// Exceptions cannot be serialized for a list of test cases, so the rows are read only when the
    /// test runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(Exceptions), DisableDiscoveryEnumeration = true)]
    public void An_exception_is_recognized_by_its_first_known_cause(Exception? exception, ErrorType expected) =>
        Assert.Equal(expected, ErrorModel.GetErrorTypeForException(exception));

    [Fact]
    public void The_end_of_a_ban_is_remembered()
    {
        Assert.Equal(ErrorType.LoginTemporaryBan, ErrorModel.GetErrorTypeForException(Ban(Tomorrow)));
        Assert.Equal(Tomorrow, ErrorModel.EndOfBan);

        // EndOfBan still holds the date of the first ban here, so the null below shows that a
        // permanent ban clears it.
        Assert.Equal(ErrorType.LoginPermanentBan, ErrorModel.GetErrorTypeForException(Ban(null)));
        Assert.Null(ErrorModel.EndOfBan);
    }

    [Theory]
    [InlineData(ErrorType.ArenaJoinBattleOver, "global_arena_title", "global_arena_error_join_generic", "global_error_acknowledge")]
    [InlineData(ErrorType.StatusOffline, "global_error_maintenance_title", "global_error_maintenance", "global_error_retry")]
    [InlineData(ErrorType.TransactionError, "global_error_generic_title", "global_error_unknown", "global_error_acknowledge")]
    public void Each_error_has_its_texts(ErrorType errorType, string title, string message, string button) =>
        Assert.Equal(new ErrorData(title, message, button), new ErrorModel().GetErrorDataForError(errorType));

    [Fact]
    public void The_game_has_all_texts_of_its_errors()
    {
        var texts = Localization.Load(new MemoryStream(AssetBundles.Read("texts/core_en")!));
        var model = new ErrorModel();

        // Goes through all ErrorType values, including those without a text of their own.
        // Collecting the missing keys, instead of stopping at the first, lets a failure list them.
        var missing = Enum.GetValues<ErrorType>().Select(model.GetErrorDataForError)
            .SelectMany(data => new[] { data.TitleLocId, data.MessageLocId, data.ButtonLocId })
            .Where(key => !texts.ContainsKey(key));

        Assert.Empty(missing);
    }

    /// <summary>
    /// An end of null makes the ban permanent.
    /// </summary>
    private static LoginBannedException Ban(DateTimeOffset? end) => new(DateTimeOffset.UnixEpoch, end, "cheating", "1");
}
