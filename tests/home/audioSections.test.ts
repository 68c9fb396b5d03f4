import { expect, test } from 'vitest'
import { SECTION_TYPE } from '@/apis/records/home'
import { audioSections } from '@/pages/index/audioSections'
import { createItem, player } from '@/store/player/state'

test.each([
  ['its own unid, whatever id the player got', { id: 2001, resourceType: 1, unid: '77_1' }, true],
  ['not its id under another unid', { id: 77, resourceType: 1, unid: '5_1' }, false],
])('the card of the week’s news follows %s', (_, item, current) => {
  const relevanceContent = { mainWeeklyUpdatesList: [{ id: 77, type: 1, unid: '77_1' }] }
  const card = audioSections[SECTION_TYPE.WEEKLY_NEWS]!.getCard({
    type: SECTION_TYPE.WEEKLY_NEWS,
    name: '本周上新',
    cateId: 1,
    relevanceContent,
  })!
  player.item = createItem({ type: 29, ...item })
  expect(card.isCurrent()).toBe(current)
})
