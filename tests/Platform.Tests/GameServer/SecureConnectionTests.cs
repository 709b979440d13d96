using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Platform.Tests.GameServer;

public sealed class SecureConnectionTests
{
    [Fact]
    public async Task A_certificate_that_nobody_vouches_for_is_refused()
    {
        using var transport = new Transport();
        var connecting = transport.ConnectAsync(secure: true);
        _ = ServeAsync(await transport.AcceptAsync());

        await Assert.ThrowsAsync<AuthenticationException>(() => connecting);
    }

    [Fact]
    public async Task Bytes_pass_and_the_end_of_the_stream_is_told()
    {
        using var transport = new Transport();
        var socket = await SocketOpener.ConnectAsync(transport.Sockets, transport.Scheduler.Scheduler, transport.EndPoint, null, default);
        var plain = new SocketConnection(transport.Sockets, transport.Scheduler.Scheduler, socket, TimeProvider.System);
        var connecting = SecureConnection.AuthenticateAsync(plain, "localhost", null, (_, _, _, _) => true, default);
        using var server = await ServeAsync(await transport.AcceptAsync());
        var client = await connecting.WaitAsync(Transport.Limit);

        await client.WriteAsync([1, 2, 3], 0, 3, -1).WaitAsync(Transport.Limit);
        var received = new byte[3];
        await server.ReadExactlyAsync(received).AsTask().WaitAsync(Transport.Limit);
        await server.WriteAsync(received);
        var echoed = new byte[3];
        Assert.Equal(3, await client.ReadAsync(echoed, 0, 3, 3).WaitAsync(Transport.Limit));
        Assert.Equal([1, 2, 3], echoed);

        var read = client.ReadAsync(echoed, 0, 3, 3);
        await server.ShutdownAsync();
        server.Close();
        var error = await Assert.ThrowsAnyAsync<Exception>(() => read.WaitAsync(Transport.Limit));
        Assert.Equal(SocketError.Shutdown, (error as SocketException ?? error.InnerException as SocketException)?.SocketErrorCode);
    }

    [Fact]
    public async Task Any_address_but_loopback_gets_an_encrypted_connection()
    {
        const byte TlsHandshake = 0x16;
        var address = NetworkInterface.GetAllNetworkInterfaces()
            .SelectMany(network => network.GetIPProperties().UnicastAddresses)
            .Select(unicast => unicast.Address)
            .FirstOrDefault(address => address.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(address));
        Assert.SkipWhen(address == null, "This machine has no network address.");
        using var transport = new Transport(address);

        using var stop = new CancellationTokenSource();
        var connecting = transport.ConnectAsync(secure: false, token: stop.Token);
        using var server = await transport.AcceptAsync();
        var first = new byte[1];
        await server.ReadExactlyAsync(first).AsTask().WaitAsync(Transport.Limit);

        Assert.Equal(TlsHandshake, first[0]);
        stop.Cancel();
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => connecting);
    }

    private static async Task<SslStream> ServeAsync(Stream connection)
    {
        using var key = RSA.Create();
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        var certificate = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, new DateTimeOffset(2100, 1, 1, 0, 0, 0, TimeSpan.Zero));
        var stream = new SslStream(connection);
        await stream.AuthenticateAsServerAsync(certificate).WaitAsync(Transport.Limit);
        return stream;
    }
}
