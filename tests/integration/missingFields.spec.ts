/**
 * The platform's server sends `null` for fields that its editors have left empty. The page then has to show everything
 * apart from the missing text or picture.
 */

import { expect, test } from '../support/app.ts'

/** All requests to the platform's server have this in their path. */
const API_URLS = '**/vlmr/**'

/**
 * Parts of the names of optional fields, such as `teacherName` and `linkUrl`: texts, pictures and times that pages only
 * show, and URLs to which they only link.
 */
const OPTIONAL_TEXT = /logo|img|image|icon|url|name|title|content|introduction|vision|job|company|time|date/i

/** Numbers that pages only show, such as `studyCount`. Some have another field with their unit. */
const OPTIONAL_COUNT = /counts?(Unit\w+)?$/i

const isOptionalField = (name: string) => OPTIONAL_TEXT.test(name) || OPTIONAL_COUNT.test(name)

/** Each `expectedText` is a part of the page itself, or comes from a field that isn't optional. */
const PAGES = [
  { path: '/pages/home/courseDetail/CourseDetail?courseId=2001', expectedText: '学员作业' },
  { path: '/pages/home/curriculum/Curriculum?columnId=11', expectedText: '家庭健康课' },
  { path: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', expectedText: '更新到5讲' },
  { path: '/pages/home/becomeVip/becomeVip?columnId=12', expectedText: '购买本专栏' },
  { path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP', expectedText: '立即支付' },
  { path: '/pages/index/Index', expectedText: '热门课程' },
]

/** Sets the optional fields to `null`, at every depth. */
function clearOptionalFields(data: unknown): unknown {
  const json = JSON.stringify(data ?? null)
  // `JSON.parse` calls this function for every field, at every depth.
  return JSON.parse(json, (name, value: unknown) => {
    const isSingleValue = typeof value !== 'object'
    return isSingleValue && isOptionalField(name) ? null : value
  })
}

test.beforeEach(async ({ page }) => {
  await page.route(API_URLS, async (route) => {
    const response = await route.fetch()
    const { data, ...envelope } = await response.json()
    await route.fulfill({ response, json: { ...envelope, data: clearOptionalFields(data) } })
  })
})
// Some requests may still be running when a test ends.
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }))

for (const { path, expectedText } of PAGES) {
  test(`${path} opens without errors if all optional fields are null`, async ({ page, startApp }) => {
    const errors: string[] = []
    page.on('pageerror', (error) => errors.push(String(error)))
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text())
    })
    await startApp({ path, user: 'main' })
    await expect(page.locator('.scroller')).toContainText(expectedText)
    await page.waitForLoadState('networkidle')
    const content = await page.locator('#app').ariaSnapshot()
    // The match includes some text before and after the word, to show where it is.
    expect(content.match(/.{0,60}(undefined|null|NaN).{0,20}/g)).toBeNull()
    expect(errors).toEqual([])
  })
}

test('a tap on a shortcut without a link shows a message', async ({ page, startApp, getToasts }) => {
  await startApp({ path: '/pages/index/Index', user: 'main' })
  // `beforeEach` has removed the links of all shortcuts.
  await page.getByRole('region', { name: '快捷入口' }).getByRole('button').first().click()
  await expect.poll(getToasts).toContain('暂无可跳转地址')
})
