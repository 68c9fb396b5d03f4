/*
 * Sends the `back` event of the phone to a started app, and checks what it closes: a dialog before
 * the page below it, then that page, and on the home tab the app itself.
 */
import { expect, test } from 'vitest'
import { COURSE, HOME } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

test("the phone's back key closes a dialog, then a page", async () => {
  const app = await startPackagedApp()
  const { showDialog } = await import('@/platform/feedback')
  await app.waitUntilStarted()
  await app.navigation.push(COURSE)
  // Not awaited here, because the promise settles when the back key closes the dialog.
  const dialogResult = showDialog({ text: '删除？', showCancel: true })

  app.native.sendEvent('back')
  expect(await dialogResult).toMatchObject({ confirmed: false })
  expect(app.getPages()).toEqual([HOME, COURSE])

  app.native.sendEvent('back')
  await app.settle()
  expect(app.getPages()).toEqual([HOME])
})

test('the app quits if the back key is pressed twice within two seconds on the home tab', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  app.native.sendEvent('back')
  await app.advanceTime(2500)
  app.native.sendEvent('back') // Too late, so this counts as a first press again.
  expect(app.native.getArguments('quit')).toHaveLength(0)
  // Follows the previous press without a delay, so these two make the pair that quits.
  app.native.sendEvent('back')
  expect(app.native.getArguments('quit')).toHaveLength(1)
})
