import { expect, test } from '../support/app.ts'

/** All that is only shown or followed: pictures, names, texts, counts, times, links. */
const SHOWN = /logo|img|image|icon|url|name|title|content|introduction|vision|job|company|counts?(Unit\w+)?$|time|date/i
const withoutShown = (key: string, value: unknown) => (SHOWN.test(key) && typeof value !== 'object' ? null : value)

/** A page, and what has to stand on it all the same. */
const PAGES = [
  ['/pages/home/courseDetail/CourseDetail?courseId=2001', '学员作业'],
  ['/pages/home/curriculum/Curriculum?columnId=11', '家庭健康课'],
  ['/pages/home/teachersList/TeachersList?columnId=21&teacherId=102', '更新到5讲'],
  ['/pages/home/becomeVip/becomeVip?columnId=12', '购买本专栏'],
  ['/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP', '立即支付'],
  ['/pages/index/Index', '热门课程'],
]

test('a picture or text that comes as null costs only itself', async ({ page, startApp, getToasts }) => {
  test.slow()
  const faults: string[] = []
  page.on('pageerror', (error) => faults.push(String(error)))
  page.on('console', (line) => line.type() === 'error' && faults.push(line.text()))
  await page.route('**/vlmr/**', async (route) => {
    const { data, ...envelope } = await (await route.fetch()).json()
    await route.fulfill({ json: { ...envelope, data: JSON.parse(JSON.stringify(data ?? null), withoutShown) } })
  })
  for (const [path, words] of PAGES) {
    await page.goto('about:blank')
    await startApp({ path, user: 'main' })
    await expect(page.locator('.scroller')).toContainText(words)
    await page.waitForLoadState('networkidle')
    expect
      .soft((await page.locator('#app').ariaSnapshot()).match(/.{0,60}(undefined|null|NaN).{0,20}/g), path)
      .toBeNull()
    expect.soft(faults.splice(0), path).toEqual([])
  }
  await page.getByRole('region', { name: '快捷入口' }).getByRole('button').first().click()
  await expect.poll(getToasts).toContain('暂无可跳转地址')
  await page.unrouteAll({ behavior: 'ignoreErrors' })
})
