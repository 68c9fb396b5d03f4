/*
 * Rates an assistant on one tab and a class on the other, and submits each tab separately, to show
 * that neither the stars nor the checks of one tab affect the other.
 */
import { expect, test } from '../support/app.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

test('each tab of the survey has a rating of its own, which cannot be changed once it is sent', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: profilePage('survey/Survey'), user: 'main' })
  const getStars = (criterion: string, stars: string) =>
    page.getByRole('radiogroup', { name: criterion }).getByRole('radio', { name: stars })

  await getStars('对助教的评价', '4星').click()
  await page.getByRole('tab', { name: '实战班' }).click()
  await getStars('会议总体评价', '5星').click()
  // Only one criterion of this tab has stars, so it is refused. The stars on the first tab don't
  // help.
  await tapOnScreen(page, '提交')
  expect(await getToasts()).toEqual(['请完成所有评价'])

  await page.getByRole('tab', { name: '助教' }).click()
  await tapOnScreen(page, '提交')
  await expect(getStars('对助教的评价', '1星')).toBeDisabled()
  expect(getSentFields(server, 'submitAssistantScore')).toMatchObject([{ assistant: '4', opinion: '' }])
})
