/*
 * Runs the serve command as a separate process and judges it only from outside: by what it prints,
 * by its sockets and by whether it has ended. One test reads the addresses from the first line of
 * output and calls at both of them, while the other occupies a port first and reads the complaint.
 * The test framework makes a new instance for each test, so each has an empty data folder.
 */
using System.Net.Http;
using System.Net.Sockets;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace Kelvar.Program.Tests;

public sealed class ServeCommandTests : IDisposable
{
    private static readonly TimeSpan Limit = TimeSpan.FromSeconds(60);

    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public async Task The_services_tell_their_addresses_and_run_until_they_are_stopped()
    {
        using var program = TheProgram.Start(_folder, "serve", "--port", "0");
        var line = await program.StandardOutput.ReadLineAsync().WaitAsync(Limit);
        var words = line!.Split(' ', ',');

        using (var client = new TcpClient())
        {
            // The line is split at spaces and commas, so the game server's address is a whole
            // word. The web address begins with its scheme and isn't matched here.
            var address = words.Single(word => word.StartsWith("127.0.0.1:")).Split(':');
            await client.ConnectAsync(address[0], int.Parse(address[1]));
            using var handshake = new SfcFrame(new Packet { Payload = new HandshakeRequest() }, enumToLower: true);
            // A frame is 0x80, the payload's length in two bytes with the high one first, then the
            // payload: 300 bytes would give 0x01, 0x2C.
            client.GetStream().Write([0x80, (byte)(handshake.Payload.Length >> 8), (byte)handshake.Payload.Length, .. handshake.Payload]);
            Assert.Equal(0x80, client.GetStream().ReadByte());
        }

        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        var answer = await web.GetAsync(words.Single(word => word.StartsWith("http://"))).WaitAsync(Limit);
        Assert.Equal(System.Net.HttpStatusCode.NotFound, answer.StatusCode);

        Assert.False(program.HasExited);
        program.Kill();
        await program.WaitForExitAsync().WaitAsync(Limit);
    }

    [Fact]
    public async Task A_port_that_is_taken_is_named_in_one_line()
    {
        using var taken = new TcpListener(System.Net.IPAddress.Loopback, 0);
        taken.Start();
        var port = ((System.Net.IPEndPoint)taken.LocalEndpoint).Port;

        using var program = TheProgram.Start(_folder, "serve", "--port", port.ToString());
        // Reading ends only when the process closes its error stream, so a program that kept
        // running would exceed the limit.
        var complaint = await program.StandardError.ReadToEndAsync().WaitAsync(Limit);

        Assert.Contains($"The port {port} cannot be used", complaint);
        Assert.Single(complaint.TrimEnd().Split('\n'));
    }
}
