/*
 * Covers reuse in the list, hash set and generic pools. The generic pools make numbered strings
 * and log their actions, so the log shows which item moved and when.
 */
using Zodireru.Toolbox;

namespace Kelvar.Rules.Tests.Core;

public sealed class PoolTests
{
    [Fact]
    public void A_disposed_list_is_handed_out_again_empty_and_only_for_its_type()
    {
        var list = ListPool.GetCopy([Guid.Empty, Guid.Empty]);
        list.Dispose();

        var again = ListPool.Get<Guid>();
        Assert.Same(list, again);
        Assert.Empty(again);
        Assert.NotSame(again, ListPool.Get<Guid>());
        Assert.Single(HashSetPool.GetCopy([Guid.Empty, Guid.Empty]));
    }

    [Fact]
    public void A_pool_prepares_what_it_hands_out_and_what_it_takes_back()
    {
        var log = new List<string>();
        var made = 0;
        // The last argument fills the pool with one item, which passes through the return action;
        // hence "return 1" comes before any Get. The second Get finds the pool empty and makes
        // "2", and GetWithoutActions logs nothing.
        var pool = new GenericPool<string>(() => $"{++made}", x => log.Add($"take {x}"), x => log.Add($"return {x}"), 1);

        Assert.Equal("1", pool.Get());
        Assert.Equal("2", pool.Get());
        pool.Pool("1");
        Assert.Equal("1", pool.GetWithoutActions());

        Assert.Equal(["return 1", "take 1", "take 2", "return 1"], log);
    }

    [Theory]
    [InlineData(true, "3 2 1", "1")]
    [InlineData(false, "1 2 3", "3")]
    public void Everything_handed_out_can_be_taken_back_at_once(bool reverse, string returned, string next)
    {
        var log = new List<string>();
        var made = 0;
        var pool = new RetrievableGenericPool<string>(() => $"{++made}", null, log.Add, 0);
        for (var i = 0; i < 3; i++)
        {
            pool.Get();
        }

        // The item returned last is handed out first: after "3 2 1" the next Get gives "1".
        pool.RetrieveAll(reverse);

        Assert.Equal(returned, string.Join(' ', log));
        Assert.Empty(pool.Unpooled);
        Assert.Equal(next, pool.Get());
    }
}
