/** How the page of a campaign shows the winners of each prize. */

import { expect, test } from 'vitest'
import { LANTERN_QUIZ, LOTTERY, type DrawKind } from '@/features/campaigns/drawKinds'
import { getPrizeSections } from '@/features/campaigns/draws/prizes'

/** Returns the sections for prizes with these numbers of winners. */
function createSections(winnerCounts: number[], kind: DrawKind = LOTTERY) {
  // The position in the array becomes the prize's id: `[3, 4]` gives prize 0 three winners and
  // prize 1 four. The winners are empty objects, as only their number matters here.
  const winList = winnerCounts.map((count, prizeId) => ({ prizeId, memberList: Array(count).fill({}) }))
  return getPrizeSections({ winList }, kind)
}

test('a prize shows at most 12 winners', () => {
  // 13 is cut to 12, while 12 stays as it is.
  const sections = createSections([3, 4, 13, 12, 2])
  expect(sections.map(({ winners }) => winners.length)).toEqual([3, 4, 12, 12, 2])
})

// Each kind is tested on both sides of its limit: 11 and 12 winners in the lottery, 12 and 13 in
// the quiz. So a lottery prize with exactly 12 winners has a link although all of them are shown.
test.each([
  { campaign: 'the lottery', kind: LOTTERY, minWinners: 12 },
  { campaign: 'the lantern quiz', kind: LANTERN_QUIZ, minWinners: 13 },
])('in $campaign, a link leads to all winners if there are at least $minWinners', ({ kind, minWinners }) => {
  const [smallPrize, largePrize] = createSections([minWinners - 1, minWinners], kind)
  expect(smallPrize.linksToAllWinners).toBe(false)
  expect(largePrize.linksToAllWinners).toBe(true)
})

test('up to three winners have large avatars', () => {
  const [threeWinners, fourWinners] = createSections([3, 4])
  expect(threeWinners.hasLargeAvatars).toBe(true)
  expect(fourWinners.hasLargeAvatars).toBe(false)
})

test('in the lantern quiz, only the first three prizes have large avatars', () => {
  // Two winners are few enough for large avatars, so only the position of the prize can make the
  // difference.
  const winnerCounts = [2, 2, 2, 2, 2]
  const hasLargeAvatars = (kind: DrawKind) =>
    createSections(winnerCounts, kind).map((section) => section.hasLargeAvatars)
  expect(hasLargeAvatars(LANTERN_QUIZ)).toEqual([true, true, true, false, false])
  expect(hasLargeAvatars(LOTTERY)).toEqual([true, true, true, true, true])
})
