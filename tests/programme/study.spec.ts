/*
 * Plays whole visits to the class programme in a browser against a mock server: onboarding,
 * lessons, homework, a questionnaire, reframe forms and the enrollment profile. `startApp` opens a
 * path as a seed user with prepared `localStorage`, the page helpers tap and read, and the results
 * are checked on the page, in the toasts and in what the server received.
 * `server.overrideResponse` makes a call fail, and `server.db` can be changed directly to play a
 * second phone or a faster clock. The steps of a test build on each other, so their order matters.
 */
import { studyRecords } from '../../server/database/programme/studyRecords.ts'
import { findPeriod } from '../../server/database/programme/periods.ts'
import { findStudent } from '../../server/database/practice/activities.ts'
import { expect, test } from '../support/app.ts'
import {
  getButton,
  leaveAndReturn,
  getTopPage,
  expectText,
  getSentFields,
  returnNextDay,
  tap,
} from '../support/pageActions.ts'
import { createApiClient } from '../support/apiClient.ts'

const HOME = '/pages/zarvic/home/Index?activityId=401'
/**
 * The keys name the activity and then the student. With these marks the tests below open the home
 * page without passing through the onboarding, which the first test leaves unmarked because it
 * covers it.
 */
const started = { 'zarvic:onboarding:v1:401:401001': '1', 'zarvic:onboarding:v1:402:402001': '1' }
const withoutPopup = { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 }

// The browser reports that the user prefers reduced motion, so animations that respect the setting
// don't delay the taps.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('from the home tab through onboarding and a lesson to its homework’s record', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the timeout of this long test.
  test.slow()
  const page = await startApp({ path: '/pages/index/Index', user: 'main', localStorage: withoutPopup })
  await tap(page, '实战班')
  await tap(page, /第21期/)
  await expectText(page, '看见情绪')
  // Opening the class must not sign the student in. The sign-in is sent by the button below.
  expect(getSentFields(server, 'onlinePracticeSignIn')).toEqual([])
  // The override is not removed before the second tap, which succeeds, so it spoils a single call.
  server.overrideResponse('onlinePracticeSignIn', { status: 500 })
  await tap(page, '开始学习')
  await expect.poll(getToasts).toContain('签到未完成，请重试开始学习')
  await tap(page, '开始学习')
  await expectText(page, '0/7 完成')

  await tap(page, /^去学习：孩子撒谎了/)
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  // Bringing the end of the text into view is what enables the button that was disabled a line
  // above.
  await page.getByText('本节内容到这里').evaluate((end) => end.scrollIntoView({ block: 'center' }))
  await tap(page, '完成本节学习')
  await expect(page.getByRole('dialog', { name: '本节已完成' })).toBeVisible()
  // The way back has to close the dialog as well.
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()

  await tap(page, /^全部作业/)
  await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(10)
  await tap(page, '查看更多作业')
  // The next homework is added below the first 10 entries instead of replacing them.
  await expect(getButton(page, /^查看.+的作业$/)).toHaveCount(15)

  await tap(page, /^写作业：/)
  const box = page.getByLabel('作业内容')
  // The spaces are there on purpose. The counter ignores them: 4 characters are written and 96 are
  // missing, which makes a minimum of 100. The draft must still keep them, as the check after the
  // return shows.
  await box.fill('  写了一半  ')
  await expectText(page, '还需 96 字')
  await tap(page, '返回')
  await tap(page, /^写作业：/)
  await expect(box).toHaveValue('  写了一半  ')
  await tap(page, '保存草稿')
  await expect.poll(getToasts).toContain('草稿已保存')
  await tap(page, '返回')
  // The label has changed from 写作业 to 继续填写 because a draft is now saved on the server.
  await tap(page, /^继续填写：/)

  // The sentence has 13 characters with its punctuation, so eight of them make 104, just above the
  // minimum of 100.
  const text = '我先蹲下来，听他把话说完。'.repeat(8)
  await box.fill(`${text}加微信`)
  await tap(page, '提交作业')
  // The text is long enough, so it is the marked words that hold the submission back.
  await expect(getTopPage(page).locator('mark')).toHaveText('加微信')
  await box.fill(text)
  // What was typed wins over the server's draft, and with no page below the way back leads home.
  await page.reload()
  await expect(box).toHaveValue(text)
  await tap(page, '提交作业')
  await tap(page, '知道了')
  // The lesson and its homework count separately, hence 2 after the 0 at the start.
  await expectText(page, '2/7 完成')
  await tap(page, /^查看已完成内容：孩子撒谎了.*作业$/)
  await expect(page).toHaveURL(/record\/Index\?activityId=401&studentId=401001&recordId=\d+&recordType=COURSE/)
  expect(server.errors).toEqual([])
})

test('the home moves on to the new day, also when the first call of the morning is lost', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: HOME, user: 'main', localStorage: started })
  await expectText(page, '第8天 · ')
  // The morning's first load fails. The test doesn't tap the reload button, because coming back to
  // the app must be enough to load the new day.
  server.overrideResponse('/learning/overview', { status: 500 })
  await returnNextDay(page, server)
  await expect(getButton(page, '重新加载')).toBeVisible()
  await leaveAndReturn(page)
  await expectText(page, '第9天 · ')
})

test('a film and the three kinds of sound finish their lessons', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: `${HOME}&tab=course`, user: 'main', localStorage: started })
  await expect(page.locator('[aria-current="date"]')).toBeInViewport()
  await tap(page, /^去学习：晚安仪式/)
  await tap(page, '播放视频')
  await page.locator('video').evaluate((film: HTMLVideoElement) => (film.playbackRate = 16))
  await tap(page, '知道了')
  await tap(page, '返回')

  // The sounds run sixteen times as fast, and so does the server's clock.
  const began = Date.now()
  // The clock runs on from the present: 5 real seconds after `began`, the server reads 80 seconds
  // after it.
  server.db.now = () => began + (Date.now() - began) * 16
  await page.evaluate(() => {
    const { play } = HTMLMediaElement.prototype
    // Loading a new source resets `playbackRate` to `defaultPlaybackRate`, so both are set. It has
    // to be a `function`, since `this` is the media element. The change is lost when the document
    // reloads, so the lessons below are reached by taps alone.
    HTMLMediaElement.prototype.play = function () {
      this.defaultPlaybackRate = this.playbackRate = 16
      return play.call(this)
    }
  })
  // Starts the `audio` element of the top page directly, for the two lessons that are not started
  // with a button here.
  const playOwn = () =>
    getTopPage(page)
      .locator('audio')
      .evaluate((sound: HTMLAudioElement) => sound.play())
  await tap(page, /^第7学习日/)
  for (const [lesson, play] of [
    [/^去学习：放学后/, playOwn],
    [/^去学习：把“快点”/, playOwn],
    [/^去学习：考砸了/, () => tap(page, '播放音频')],
  ] as const) {
    await tap(page, lesson)
    await expectText(page, '完整收听后再完成本节')
    await play()
    await tap(page, '知道了')
    await tap(page, '返回')
  }
  // The film and the three sounds make four finished lessons.
  await expect(getButton(page, /^查看已完成内容：(晚安|放学后|把“快点”|考砸了)/)).toHaveCount(4)
})

test('the questionnaire, and both reframe forms', async ({ startApp, server, getToasts }) => {
  test.slow()
  // The stored student belongs to period 402, but the page opens period 401. The records further
  // down must still be those of student 401001.
  const page = await startApp({ path: HOME, user: 'main', localStorage: { ...started, studentId: 402001 } })
  await tap(page, /^去完成：这一段/)
  await page.getByLabel('午休的时候').check()
  await tap(page, '提交问卷')
  await expectText(page, '请先完成第 2 题')
  await page.getByLabel('蹲下来说话').check()
  await tap(page, '8')
  // The address differs only after the `#`, so going there directly would not reload the document.
  // The blank page forces a real restart, which the draft has to survive.
  await page.goto('about:blank')
  await page.goto(`${server.url}/#${HOME}`)
  await tap(page, /^去完成：这一段/)
  await expectText(page, '3 / 4')
  // Meanwhile other answers came from a second phone.
  const content = findPeriod(server.db, 401)!.contents.find(({ id }) => id === 40119)!
  // The answers stand in the order of the questions. The first one, `'0'`, is the option 早上出门前,
  // which differs from what was checked on this phone.
  studyRecords(server.db).questionnaireAnswers.push({
    id: 1,
    student: findStudent(server.db, 401001)!,
    content,
    submittedAt: 1,
    answers: ['0', ['1'], 3, ''],
  })
  // The answers get through and only the progress call fails. The retry must not send the answers
  // again, which the count of one request at the end proves.
  server.overrideResponse('/progress', { status: 500 })
  await tap(page, '提交问卷')
  await tap(page, '重试同步进度')
  await expectText(page, '此前已提交，以先前的内容为准')
  await expect(page.getByLabel('早上出门前')).toBeChecked()
  await tap(page, '查看我填写的')
  await expect(page.getByLabel('午休的时候')).toBeChecked()
  await tap(page, '不需要了')
  await expect(page.getByLabel('早上出门前')).toBeChecked()
  await tap(page, '返回学习安排')
  expect(getSentFields(server, 'saveQuestionnaireAnswer')).toHaveLength(1)

  await tap(page, /^去完成：试卷/)
  await page.getByLabel('有没有别的可能').fill('他也怕')
  await tap(page, '完成今天的转念')
  await expect.poll(getToasts).toContain('请手动填写“能不能换句话说”')
  await page.getByLabel('能不能换句话说').fill('我看到了')
  server.overrideResponse('training/submit', { status: 500 })
  await tap(page, '完成今天的转念')
  await expect.poll(getToasts).toContain('网络异常，还没有提交成功，请再试一次')
  // The failed submission must leave the draft in place: the form is opened again and sent without
  // filling anything in.
  await page.goBack()
  await tap(page, /^去完成：试卷/)
  await tap(page, '完成今天的转念')
  await expectText(page, '2/7 完成')

  await page.getByRole('tab', { name: '课程' }).click()
  await tap(page, /^第7学习日/)
  await tap(page, '去学习：七步转念练习')
  await expectText(page, '记录实践后的结果')
  for (const box of await getTopPage(page).getByRole('textbox').all()) await box.fill(' 一句 ')
  await page.goBack()
  await tap(page, '去学习：七步转念练习')
  await expect(page.getByLabel('记录实践后的结果')).toHaveValue(' 一句 ')
  // Another student is selected while the form is open. The homework must still go to 401001, for
  // whom the form was opened.
  await page.evaluate(() => localStorage.setItem('studentId', '402001'))
  await tap(page, '提交训练结果')
  await expect(getButton(page, '查看已完成内容：七步转念练习')).toBeVisible()
  // Each answer is trimmed and follows its heading, so ` 一句 ` arrives as `一句`, although the draft
  // kept the spaces.
  expect(getSentFields(server, 'saveHomework')[0]).toMatchObject({
    studentId: '401001',
    content: expect.stringMatching(/^【真实家庭场景】\n一句\n\n【/),
  })
  // Once everything is submitted, neither drafts nor marks of attempts may stay behind on the
  // phone.
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => /^(unsent|attempt):/.test(key)))).toEqual(
    [],
  )
})

test('answers of a second phone are offered beside what was typed on this one', async ({ startApp, server }) => {
  const page = await startApp({
    path: '/pages/zarvic/training/Detail?activityId=401&studentId=401001&contentId=40118',
    user: 'main',
  })
  const other = page.getByLabel('有没有别的可能')
  await other.fill('他也怕')
  // Plays the second phone: the same user submits other answers through the API while this page
  // still holds its own text.
  await createApiClient('main', server.db)('submitZarvicTraining', {
    activityId: 401,
    studentId: 401001,
    contentId: 40118,
    answersJson: JSON.stringify({ otherPossibilities: '他想自己先扛一扛', newExpression: '我看到了' }),
  })
  await page.reload()
  await expect(other).toHaveValue('他也怕')
  await expectText(page, '还有一份保存过的草稿：“他想自己先扛一扛”，“我看到了”')
  // The swap replaces both fields, including the one that was left empty on this phone.
  await tap(page, '换成这份')
  await expect(other).toHaveValue('他想自己先扛一扛')
  await expect(page.getByLabel('能不能换句话说')).toHaveValue('我看到了')
})

test('the profile keeps its draft, and is submitted even where the phone has no room for one', async ({
  startApp,
  getToasts,
}) => {
  test.slow()
  // A draft under another key and in another shape than the `unsent:` entry checked at the end. It
  // has to be restored all the same.
  const ofOlderBuild = { version: 1, updatedAt: 1, values: { occupation: '教师' } }
  const page = await startApp({
    path: '/pages/zarvic/home/Index?activityId=402&tab=course',
    user: 'main',
    localStorage: { ...started, 'zarvic-profile-draft:v1:402001:402': ofOlderBuild },
  })
  await tap(page, '去学习：入学信息卡')
  await expect(page.getByPlaceholder('请输入职业')).toHaveValue('教师')
  const name = page.getByPlaceholder('请输入姓名')
  await name.fill('李小鹿')
  await tap(page, '提交资料')
  await expectText(page, '请填写推荐老师')
  await tap(page, '返回')
  await expectText(page, '本期课程')

  // A link that only wants to look leaves the draft alone.
  await page.goto(page.url().replace(/#.*/, '#/pages/zarvic/profile/Index?activityId=402&finish=1'))
  await expect(name).toBeDisabled()
  await page.goto(page.url().replace('&finish=1', ''))
  await expect(getTopPage(page).getByPlaceholder('请输入姓名')).toHaveValue('李小鹿')
  await expect.poll(getToasts).toContain('已恢复上次草稿')

  await page.evaluate(() => {
    // From here on each write to the storage fails, as on a full phone. The draft restored above
    // was stored before that.
    Storage.prototype.setItem = () => {
      throw new Error('full')
    }
  })
  for (const box of await getTopPage(page).locator('[aria-required]').all()) await box.fill('12')
  await expectText(page, '手机存储空间不足')
  await tap(page, '提交资料')
  await expect.poll(getToasts).toContain('资料已保存')
  await expectText(page, '已完成')
  // Only `setItem` was replaced, so the app can still remove the earlier draft after the
  // submission.
  expect(await page.evaluate(() => localStorage.getItem('unsent:1001:profile:402'))).toBeNull()
})
