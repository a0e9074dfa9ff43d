using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The rank that the player is shown follows the rating, one step at a time.</summary>
public sealed partial class PhotonNetworkAPI
{
    private const int HighestRank = 20;

    /// <summary>Up to here the server may set a player's rank anew, as at the start of a season.</summary>
    private const int HighestNewRank = 4;

    /// <summary>The rating comes last, so that a rank screen finds all counts of the hand.</summary>
    private RecordMap<UserStatistic> StatisticChanges => field ??= new RecordMap<UserStatistic>()
        .And(UserStatistic.Keys.Where(static k => k.Key is not (Code.OldMMR or Code.MMR)))
        .Int(Code.OldMMR, static s => s.OldMMR, ChangeRank)
        .Int(Code.MMR, static s => s.MMR, ChangeRating);

    /// <summary>The server has set the rank anew. At a table the screen for it waits until the next rating.</summary>
    private void ChangeRank(UserStatistic statistic, int rating)
    {
        var (old, next) = (Config.GetCurrentRankItem(statistic.OldMMR), Config.GetCurrentRankItem(rating));
        if (old.Id == next.Id || next.Id is > HighestNewRank and not HighestRank)
        {
            return;
        }

        statistic.OldMMR = next.Id == HighestRank ? rating : next.BaseMMR;
        if (InRoom)
        {
            OnRankChange = () => ShowRank(old, next);
        }
        else
        {
            ShowRank(old, next);
        }
    }

    private void ChangeRating(UserStatistic statistic, int rating)
    {
        if (OnRankChange is { } waiting)
        {
            OnRankChange = null;
            waiting();
        }
        else if (rating > 0)
        {
            FollowRating(statistic, rating);
        }

        statistic.MMR = rating;
    }

    private void FollowRating(UserStatistic statistic, int rating)
    {
        var rank = Config.GetCurrentRankItem(statistic.OldMMR);
        if (rating < rank.MMRToFallDownToPreviousRank)
        {
            Move(statistic, rank, Config.GetLastRankItemByLevel(rank.Id));
            RatePopup.NeedShowDailyRate = MainScreenPopup.NeedRateApp = false;
        }
        else if (rating >= rank.MMRReqToMoveUpToNextRank)
        {
            var next = Config.GetNextRankItemByLevel(rank.Id);
            if (next.Id != HighestRank)
            {
                Move(statistic, rank, next);
            }

            RatePopup.NeedShowDailyRate = MainScreenPopup.NeedRateApp = true;
            MainScreenPopup.CheckRateApp();
        }
    }

    private void Move(UserStatistic statistic, RankItem old, RankItem next)
    {
        statistic.OldMMR = next.BaseMMR;
        SetMMR(next.BaseMMR);
        ShowRank(old, next);
    }

    private static void ShowRank(RankItem old, RankItem next) => PopupManager.ShowPopup(PopupType.ShieldUp, [old, next]);
}
