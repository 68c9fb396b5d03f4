import type { LotteryResult } from '@/apis/records/campaigns'
import type { DrawKind } from '../kinds'

const MEDALS = ['first', 'second', 'third'].map((place) => `/static/growth/${place}Prizes.png`)
const MOST_SHOWN = 12
const MOST_LARGE = 3
const IN_A_ROW = 4

/** How each prize shows its winners. */
export const prizeSections = ({ winList = [] }: LotteryResult, kind: DrawKind) =>
  winList.map(({ prizeId, prizeName = '', memberList = [] }, place) => ({
    id: prizeId,
    lotteryName: prizeName,
    medal: MEDALS.at(place),
    winners: memberList.slice(0, MOST_SHOWN),
    large: memberList.length <= MOST_LARGE && place < kind.largePrizes,
    fromLeft: memberList.length > IN_A_ROW,
    linksToAll: memberList.length >= kind.linkFrom,
  }))
