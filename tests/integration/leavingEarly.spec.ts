/** On a slow network, users tap a button and go back before the server has responded. Then nothing may open any more. */

import type { SeedUserKey } from '../../server/core/users.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { expect, test } from '../support/app.ts'
import { removePopupPictures } from '../support/homePopups.ts'
import { getButton, tap, tapBack } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { trainingPage } from '../training/routes.ts'

/** How long the app may take to open something after the response. */
const REACTION_MS = 300

interface Case {
  path: string
  user?: SeedUserKey
  button: string
  /** The end of the path of the endpoint for which the button waits. */
  endpoint: string
}

const CASES: Case[] = [
  { path: '/pages/home/courseDetail/CourseDetail?courseId=2001', button: '写作业', endpoint: '/checkHomework' },
  { path: profilePage('offlineInvite/OfflineInvite'), button: '生成海报', endpoint: '/memberIndex' },
  { path: trainingPage(TRAINING_ID.BY_INVITATION), button: '立即购买', endpoint: '/buyTicketCheck' },
  {
    path: profilePage('examRegistration/examGuide/index?id=1'),
    user: 'teamLeader',
    button: '模拟考试',
    endpoint: '/get/exam/paper',
  },
]

for (const { path, user = 'main', button, endpoint } of CASES) {
  test(`nothing opens if the user leaves ${path} before the response to "${button}"`, async ({ server, startApp }) => {
    removePopupPictures(server) // The home tab must not open a popup of its own.
    const page = await startApp({ path, user })
    await getButton(page, button).first().waitFor()
    server.overrideResponses(endpoint, { delayMs: 1000 })
    const hasResponded = page.waitForResponse((response) => response.url().endsWith(endpoint))
    await tap(page, button)
    await tapBack(page)
    await hasResponded
    await page.waitForTimeout(REACTION_MS)
    await expect(page).toHaveURL(/#\/pages\/index\/Index$/)
    await expect(page.locator('[aria-modal]')).toHaveCount(0)
  })
}
