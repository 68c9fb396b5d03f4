import { expect, test } from '../support/app.ts'

/**
 * The platform's server sends `null` for fields that its editors have left empty. The page then has to show everything apart from
 * the missing text or picture.
 */

/** Names of fields that pages only show or link to: texts, pictures, numbers, times and URLs. */
const OPTIONAL_FIELD =
  /logo|img|image|icon|url|name|title|content|introduction|vision|job|company|counts?(Unit\w+)?$|time|date/i

/** No `expectedText` comes from a field that matches `OPTIONAL_FIELD`, since these fields are removed. */
const PAGES = [
  { path: '/pages/home/courseDetail/CourseDetail?courseId=2001', expectedText: '学员作业' },
  { path: '/pages/home/curriculum/Curriculum?columnId=11', expectedText: '家庭健康课' },
  { path: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', expectedText: '更新到5讲' },
  { path: '/pages/home/becomeVip/becomeVip?columnId=12', expectedText: '购买本专栏' },
  { path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP', expectedText: '立即支付' },
  { path: '/pages/index/Index', expectedText: '热门课程' },
]

function removeOptionalFields(data: unknown): unknown {
  const json = JSON.stringify(data ?? null)
  return JSON.parse(json, (name, value: unknown) => {
    const isOptional = OPTIONAL_FIELD.test(name) && typeof value !== 'object'
    return isOptional ? null : value
  })
}

test.beforeEach(async ({ page }) => {
  await page.route('**/vlmr/**', async (route) => {
    const response = await route.fetch()
    const { data, ...envelope } = await response.json()
    await route.fulfill({ json: { ...envelope, data: removeOptionalFields(data) } })
  })
})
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
    expect(content.match(/.{0,60}(undefined|null|NaN).{0,20}/g)).toBeNull()
    expect(errors).toEqual([])
  })
}

test('a tap on a shortcut without a link shows a message', async ({ page, startApp, getToasts }) => {
  await startApp({ path: '/pages/index/Index', user: 'main' })
  await page.getByRole('region', { name: '快捷入口' }).getByRole('button').first().click()
  await expect.poll(getToasts).toContain('暂无可跳转地址')
})
