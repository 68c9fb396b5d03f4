import type { DrawResult } from '@/apis/records/campaigns'
import { toList } from '@/utils/lists'
import type { DrawKind } from '../drawKinds'

/** The pictures behind the names of the first three prizes. */
const MEDALS = ['first', 'second', 'third'].map((rank) => `/static/growth/${rank}Prizes.png`)
const MAX_SHOWN_WINNERS = 12
const MAX_LARGE_AVATARS = 3
const WINNERS_PER_ROW = 4

/** Returns how each prize shows its winners. The server sends the highest prize first. */
export const getPrizeSections = ({ winList }: DrawResult, kind: DrawKind) =>
  toList(winList).map(({ prizeId, prizeName = '', memberList }, rank) => {
    const winners = toList(memberList)
    return {
      id: prizeId,
      lotteryName: prizeName,
      medal: MEDALS.at(rank),
      winners: winners.slice(0, MAX_SHOWN_WINNERS),
      hasLargeAvatars: winners.length <= MAX_LARGE_AVATARS && rank < kind.maxPrizesWithLargeAvatars,
      isLeftAligned: winners.length > WINNERS_PER_ROW,
      linksToAllWinners: winners.length >= kind.minWinnersForLink,
    }
  })
