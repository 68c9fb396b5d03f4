/** The cards on the home tab show whether the player is playing their recording. */

import { expect, test } from 'vitest'
import { SECTION_TYPE } from '@/apis/records/home'
import { ITEM_TYPE } from '@/apis/records/player'
import { audioSectionConfigs } from '@/pages/index/audioSections'
import { createItem, player } from '@/store/player/state'

/** Creates the card of the weekly news with a single entry. */
function createNewsCard(entry: { id: number; type: number; unid: string }) {
  const card = audioSectionConfigs[SECTION_TYPE.WEEKLY_NEWS]!.getCard({
    type: SECTION_TYPE.WEEKLY_NEWS,
    cateId: 1,
    relevanceContent: { mainWeeklyUpdatesList: [entry] },
  })
  return card!
}

// The player may load an entry under another id, so only `unid` identifies it.
test.each([
  { title: 'plays the entry under another id', playerItem: { id: 2001, unid: '77_1' }, isCurrent: true },
  { title: 'plays another entry with the same id', playerItem: { id: 77, unid: '5_1' }, isCurrent: false },
])('isCurrent() is $isCurrent if the player $title', ({ playerItem, isCurrent }) => {
  const card = createNewsCard({ id: 77, type: 1, unid: '77_1' })
  player.item = createItem({ type: ITEM_TYPE.WEEKLY_NEWS, resourceType: 1, ...playerItem })
  expect(card.isCurrent()).toBe(isCurrent)
})
