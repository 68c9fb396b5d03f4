/** The recordings that can be played on the home tab. */

import type { Locator } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getSection, getSentFields } from '../support/pageActions.ts'
import { HOME_PATH } from './homeTab.ts'

test.beforeEach(({ server }) => removePopupPictures(server))

test('the cards with recordings and the mini player control the same player', async ({ startApp, server }) => {
  const page = await startApp({ path: HOME_PATH, user: 'main' })
  const dailyAudio = getSection(page, '每天一分钟')
  const weeklyNews = getSection(page, '本周上新')
  const miniPlayer = page.getByLabel('正在收听')
  // A card offers 播放 or 暂停 depending on the player, so the name of its button tells whether its
  // recording is playing. Both getters search only inside the parent, as several cards have such a
  // button.
  const getPlayButton = (parent: Locator) => parent.getByRole('button', { name: '播放' })
  const getPauseButton = (parent: Locator) => parent.getByRole('button', { name: '暂停' })

  await getPlayButton(dailyAudio).click()
  await expect(getPauseButton(dailyAudio)).toBeVisible()

  await test.step('a recording that was paused in the mini player continues without a request', async () => {
    const miniPauseButton = miniPlayer.getByRole('button', { name: '暂停', exact: true })
    await miniPauseButton.click()
    await getPlayButton(dailyAudio).click()
    await expect(miniPauseButton).toBeVisible()
    // The card was started twice, but only the first start may send `audioPlayNext`. A second
    // entry would mean that the paused recording was loaded again.
    expect(getSentFields(server, 'audioPlayNext')).toHaveLength(1)
  })

  await test.step('another recording replaces the first one', async () => {
    await getPlayButton(weeklyNews).click()
    await expect(getPauseButton(weeklyNews)).toBeVisible()
    // Nobody has paused the first card. It offers 播放 again only because the player now has another
    // recording.
    await expect(getPlayButton(dailyAudio)).toBeVisible()
  })
})
