using AudioSystem;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Assets;

public sealed class BattleMusicTests
{
    [Fact]
    public void A_battle_begins_with_its_landscapes_music_and_a_great_dragon_gets_its_own_with_the_board()
    {
        using var game = new TestGame();
        game.Start();
        var isReady = false;
        TestGame.Application.AppInitDone.ConnectOnce(() => isReady = true);
        game.RunUntil(() => isReady);
        ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type = BattleType.Alpha;
        var audio = ApplicationFacade.GetManager<AudioManager>();

        var player = Templates.Get<BattleMusicPlayer>("BattleMusic").Instantiate();
        Assert.Contains("music/battle_forest", audio.ListActiveSources());
        ApplicationFacade.GetEventBus<AudioEventBus>().PlayMusic.Invoke();
        Assert.Contains("music/alpha", audio.ListActiveSources());

        player.RegionMusic.Clear();
        player.Play();
        Assert.Equal(["Current region index exceeds assigned audio events!"], game.TakeErrors());
    }
}
