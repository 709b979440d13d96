using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.Rules.Tests.Battle;

/// <summary>Battles put together by chance. Each is played again from its commands, and fails when it ends in another state.</summary>
public class RandomBattleTests
{
    [Fact]
    public void Any_team_can_fight_anybody()
    {
        var battle = new RandomBattle(new BattleContent(GameContent.Load()));
        for (var seed = 0; seed < 300; seed++)
        {
            battle.Play(seed);
        }
    }

    [Fact]
    public void Any_abilities_can_meet()
    {
        for (var seed = 0; seed < 10; seed++)
        {
            var content = new StarterContent();
            new RandomAbilities(content, seed).AddDragons(40);
            var battle = new RandomBattle(content.Build());
            for (var number = 0; number < 30; number++)
            {
                battle.Play(seed * 1000 + number);
            }
        }
    }
}
