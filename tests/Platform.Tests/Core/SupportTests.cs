/*
 * Pins the results of small helpers for command lines, checksums, monotonic times, query strings,
 * arrays, shared maps and paths. The tests share no state; each feeds literal input to one or two
 * helpers and compares the result with a fixed value. Many of the inputs are edge cases, so a
 * changed expectation here means changed behaviour for callers.
 */
using System.Security.Cryptography;
using Ombrel.Polyfill;
using Ombrel.Support;

namespace Kelvar.Platform.Tests.Core;

public sealed class SupportTests
{
    [Fact]
    public void The_last_of_several_equal_options_counts()
    {
        var line = new CommandLine(["program", "-a", "1", "-b", "-c", "3", "stray", "-b", "4", "-last"]);

        // The first -b is followed by another option and has no value; the later "-b 4" replaces
        // it. "stray" is dropped because -c has already taken "3".
        Assert.Equal([new("a", "1"), new("b", "4"), new("c", "3"), new("last", null)], line);
        // An option given without a value yields null, not the default; the default is for names
        // that are missing, and "A" is not "a".
        Assert.Null(line.GetArgumentOrDefault("last", "default"));
        Assert.Equal("default", line.GetArgumentOrDefault("A", "default"));
    }

    [Fact]
    public void Checksums_and_hashes_are_those_of_everybody_else()
    {
        Assert.Equal(0xCBF43926, Crc.Calculate("123456789"u8));
        // The checksum of the first part is passed on as the start for the second, so data can be
        // summed in pieces.
        Assert.Equal(0xCBF43926, Crc.Calculate("56789"u8, Crc.Calculate("1234"u8)));

        using var md5 = MD5.Create();
        using (var writer = new HashWriter(md5))
        {
            writer.Write("ä");
            writer.Write(1.5);
        }

        // The hash is complete only after the writer has been disposed, hence the inner using
        // block. Text goes in as UTF-8 and 1.5 with a point.
        Assert.Equal(MD5.HashData("ä1.5"u8), md5.Hash);
    }

    [Fact]
    public void Monotonic_times_never_leave_their_range()
    {
        // 5 minus 10 ticks stops at 0, whereas the difference of two times may well be negative,
        // as with 10 and 30.
        Assert.Equal(new MonotonicTime(0), new MonotonicTime(5).Subtract(TimeSpan.FromTicks(10)));
        Assert.Equal(new MonotonicTime(2), new MonotonicTime(5) + TimeSpan.FromTicks(-3));
        Assert.Equal(TimeSpan.FromTicks(-20), new MonotonicTime(10) - new MonotonicTime(30));
        // 864,000,000,000 ticks make one day; the one left over is the last decimal place.
        Assert.Equal("1.00:00:00.0000001", new MonotonicTime(864_000_000_001).ToString());
        Assert.True(default(MonotonicTime) < MonotonicTime.Now);
    }

    /// <summary>
    /// A part without "=" is a value without a name, repeated names join their values with a comma,
    /// and just one leading "?" is removed. An empty part at the very end adds nothing, so "&amp;"
    /// gives one empty entry and not two.
    /// </summary>
    [Theory]
    [InlineData("?a=1&b=x+y%21", "a=1|b=x y!")]
    [InlineData("a=1=2", "a=1=2")]
    [InlineData("a&b=2", "=a|b=2")]
    [InlineData("a=1&a=2&", "a=1,2")]
    [InlineData("&", "=")]
    [InlineData("??a=1", "?a=1")]
    [InlineData("", "")]
    public void Queries_are_taken_apart(string query, string expected)
    {
        var values = UrlUtility.ParseQueryString(query);

        Assert.Equal(expected, string.Join('|', values.AllKeys.Select(name => $"{name}={values[name]}")));
    }

    [Fact]
    public void Arrays_are_compared_by_their_elements()
    {
        byte[] data = [1, 2, 3];
        var array = new ReadOnlyArray<byte>(data, copy: true);
        // Changes the source after copying; the array must still hold 1 in front.
        data[0] = 9;

        Assert.Equal(new ReadOnlyArray<byte>([1, 2, 3], copy: false), array);
        Assert.Equal(1152, array.GetHashCode());
        Assert.True(array.CompareTo(new ReadOnlyArray<byte>([1, 2, 3, 0], copy: false)) < 0);
        Assert.True(array.CompareTo(new ReadOnlyArray<byte>([1, 2], copy: false)) > 0);
    }

    [Fact]
    public void Keys_of_a_shared_map_are_copied_to_the_caller()
    {
        var map = new LockingDictionary<long, string>(null);
        var keys = new long[10];
        Assert.False(map.TryGetKeys(ref keys, 10, out _));

        for (var key = 1; key <= 30; key++)
        {
            map.Set(key, "");
        }

        Assert.True(map.TryGetKeys(ref keys, 10, out var length));
        Assert.Equal(Enumerable.Range(1, 10).Select(key => (long)key), keys[..length]);
        map.Remove(1);
        // Asks for three keys with room for ten. Entries past length may be left from the call
        // before, such as 4 to 10, so callers must read only up to length.
        map.TryGetKeys(ref keys, 3, out length);
        Assert.Equal(3, length);
        Assert.DoesNotContain(1, keys);
        map.Clear();
        Assert.True(map.IsEmpty);
    }

    /// <summary>
    /// A null expectation marks the case that must throw, and its message counts paths from one.
    /// ".." can climb above the first path, as "/a/b" and "../c" give "/a/c"; a surplus ".." on an
    /// empty path is dropped.
    /// </summary>
    [Theory]
    [InlineData("/a/c", "/a/b", "../c")]
    [InlineData("a/b", "a", ".", "b")]
    [InlineData("", "x", "..", "..")]
    [InlineData(null, "/x", "y", "/z")]
    public void Joined_paths_stay_below_the_first(string? expected, params string[] paths)
    {
        if (expected is null)
        {
            Assert.StartsWith("File path #3 is absolute", Assert.Throws<ArgumentException>(() => PathUtilities.Combine(paths)).Message);
        }
        else
        {
            Assert.Equal(expected, PathUtilities.Combine(paths));
        }
    }
}
