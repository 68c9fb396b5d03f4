/** A user gives a course to friends, who claim it. */

import { CONTENT_SOURCE } from '../../src/apis/contentSource.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { MAX_CLAIMS } from '../../server/database/catalogue/gifts.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import {
  expectText,
  getButton,
  getButtonOnScreen,
  getSentFields,
  readLocalStorage,
  tap,
  tapOnScreen,
} from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

const GIVER: SeedUserKey = 'main'
const FRIEND: SeedUserKey = 'learner'
const COURSE_ID = 2042
const COLUMN_ID = 21

test('a user shares a course, and a friend claims it', async ({ startApp, server, getToasts }) => {
  test.slow() // Starts the app twice and logs in.
  // The ids and the telephone come from the database of the running server, so the link and the
  // login below match what this server knows about both users.
  const giver = getSeedUser(server.db, GIVER)
  const friend = getSeedUser(server.db, FRIEND)
  // The sent link is compared with this string as a whole, so the order of the parameters counts,
  // and so does `isShare=1` at the end.
  const link = `/pages/home/receive/Receive?courseId=${COURSE_ID}&promoteId=${giver.userId}&isShare=1`
  const page = await startApp({ path: `/pages/home/courseDetail/CourseDetail?courseId=${COURSE_ID}`, user: GIVER })

  await test.step('the giver sends a link in WeChat', async () => {
    await tapOnScreen(page, /赠送课程/)
    await expectText(page, '赶快赠送给好友一起学习吧~')
    await tap(page, '立即赠送')
    await tapOnScreen(page, '微信')
    const message = page.getByRole('dialog', { name: /发送给朋友/ })
    await expect(message).toContainText(`${giver.nickName}付费请你读`)
    // The match runs from the path to the next white space, which cuts the link out of the text
    // around it. Without a link, `?.` yields undefined and the comparison below fails.
    const sentLink = /\/pages\/home\/receive\S+/.exec(await message.innerText())?.[0]
    expect(sentLink).toBe(link)
  })

  await test.step('the friend opens the link on another phone, and has to log in', async () => {
    await startApp() // `page` stays the same, but loses everything that the giver's phone has stored.
    await page.goto(server.url + link)
    // The full number of places is still free here, so the claim that follows is the first for
    // this course. The last step relies on that when it expects a count of 1.
    await expectText(page, `还剩${MAX_CLAIMS}个名额，赶快领取`)
    await tap(page, '立即抢读')
    await logIn(page, server, friend.telephone)
  })

  await test.step('after the claim, the course opens and only the rest of its column is for sale', async () => {
    // A double tap must claim the course only once.
    await getButton(page, '立即抢读').dblclick()
    // The question mark is escaped because it would otherwise make the "l" before it optional.
    // `entry=receive` tells this visit to the course apart from an ordinary one.
    await expect(page).toHaveURL(new RegExp(`CourseDetail\\?courseId=${COURSE_ID}&entry=receive`))
    await expect(getButtonOnScreen(page, /专栏购买/)).toBeVisible()
    await expect(getButtonOnScreen(page, /单篇购买/)).toBeHidden()
    expect(await getToasts()).toContain('领取成功')
    // `toMatchObject` also compares the length of an array, so a second request from the double
    // tap would fail here. The ids are strings because the fields are compared in the form in
    // which they were sent.
    expect(getSentFields(server, '/givingLesson')).toMatchObject([
      { pkId: String(COURSE_ID), columnId: String(COLUMN_ID), givingUserId: String(giver.userId) },
    ])
    // With the homework about this course, the server will learn that the course was a gift.
    expect(await readLocalStorage(page, 'subTypeOfResource')).toEqual({
      subTypeOfResource: CONTENT_SOURCE.GIFT,
      pkId: String(COURSE_ID),
    })
  })

  await test.step('a friend who already has the course can open it with the same link', async () => {
    await page.goto(server.url + link)
    // The count and the name stand in separate parts of the page, so white space may come between
    // them. One claim is on record, that of this friend.
    await expectText(page, new RegExp(`领取记录1/${MAX_CLAIMS}\\s*${friend.nickName}`))
    await tap(page, '立即抢读')
    // The pattern has no end, so it accepts the course with or without further parameters.
    await expect(page).toHaveURL(new RegExp(`CourseDetail\\?courseId=${COURSE_ID}`))
  })
})

test('once a gift is fully claimed, its link only opens the course for those who have claimed it', async ({
  startApp,
  server,
}) => {
  const FULLY_CLAIMED_COURSE_ID = 2044
  /** The position in the seed data of a user who has claimed the course. */
  const EARLIER_RECIPIENT: SeedUserKey = 13
  const giverId = getSeedUser(server.db, GIVER).userId
  const link = `/pages/home/receive/Receive?courseId=${FULLY_CLAIMED_COURSE_ID}&promoteId=${giverId}`
  const page = await startApp({ path: link, user: FRIEND })
  // The friend has no claim on this course, so the page stays on the gift and its button can't be
  // tapped.
  await expect(getButton(page, '已抢光')).toBeDisabled()
  // No tap follows this start: for a user who has claimed the course, the link itself leads on to
  // it. `page` is still the page of the first start.
  await startApp({ path: link, user: EARLIER_RECIPIENT })
  await expect(page).toHaveURL(new RegExp(`CourseDetail\\?courseId=${FULLY_CLAIMED_COURSE_ID}`))
})
