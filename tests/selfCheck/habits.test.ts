/*
 * Runs the steps, the introduction and the final form of a self-check, and its popup and list of
 * people, on a page that `runInPage` opens. Requests go to a stub of `fetch`, which records their
 * fields in `sent` and answers from `server`. Tests change `server` between actions to lose the
 * network or bring it back. Answers, drafts and typed values pass from one page to the next
 * through storage, so several tests prepare or read storage keys directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, type Component } from 'vue'
import CheckTipsPopup from '@/features/selfCheck/CheckTipsPopup.vue'
import { readAnswers } from '@/features/selfCheck/questionnaire/answers'
import { hasDraft, saveCheckData } from '@/features/selfCheck/questionnaire/drafts'
import { loadStepPaths } from '@/features/selfCheck/questionnaire/stepPaths'
import { useResumePrompt } from '@/features/selfCheck/questionnaire/useResumePrompt'
import { useStep } from '@/features/selfCheck/questionnaire/useStep'
import PeopleList from '@/features/selfCheck/PeopleList.vue'
import { getCurrentRoute, topPage } from '@/navigation'
import { useIntro } from '@/pages/grow/checkIntro/useIntro'
import { useFinalStep } from '@/pages/grow/improveData/useFinalStep'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { createAttemptStore } from '@/services/attempts'
import { phonePrompt } from '@/store/gate'
import * as navigation from '@/navigation'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

const GOOD = 'pages/grow/goodHabit/GoodHabit'
const HISTORY = 'pages/grow/medicalList/MedicalList'
const INTRO = 'pages/grow/checkIntro/CheckIntro'
const HABITS = { selfCheckHabitPojoList: [{ groupId: 1, selfCheckHabitList: [{ id: 11, name: '散步' }] }] }
const FORM = { data: { pageAddress: JSON.stringify([`/${GOOD}`, `/${HISTORY}`]) } }

/** Responses by the last word of the path. All other requests fail, as without a network. */
let server: Record<string, { data?: unknown; code?: number; msg?: string } | undefined>
let sent: Record<string, Array<Record<string, string>>>

beforeEach(() => {
  localStorage.clear()
  sent = {}
  // The prompt is shared state of a module, so it would otherwise stay open for the next test.
  phonePrompt.isShown = false
  // Only these timers are faked. Promises and `Date` stay real, and delays only pass through
  // `advanceTime`.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const name = url.split('/').at(-1)!
    // Recorded before the network can fail, so lost requests count too.
    sent[name] = [...(sent[name] ?? []), Object.fromEntries(new URLSearchParams(body))]
    if (!server[name]) throw new TypeError('no network')
    return { status: 200, text: async () => JSON.stringify({ code: 0, ...server[name] }) }
  })
})
afterEach(() => {
  vi.useRealTimers()
})

test('a check uses the steps of its own form, and keeps the selected sex', async () => {
  // The sex in this response differs from the one in the query below, so the next page shows which
  // one was kept.
  server = { selfCheckHabitList: { data: { ...HABITS, sex: 1 } }, selfCheckIntroduce: FORM }
  // These stored steps belong to form 2, but the check is for form 1. With them, good habits would
  // be the last step, and the check would not go on to diseases.
  for (const [key, value] of Object.entries({ checkRoutePaths: [`/${GOOD}`], checkRouteFormId: '2' }))
    storage.set(key, value)
  const { selectedIds, submitStep } = await runInPage(() => useStep('goodHabits'), {
    path: GOOD,
    query: { sex: 0, nextPageObj: {} },
  })
  await advanceTime()
  selectedIds.value = [11]
  await submitStep()
  expect(readAnswers()).toEqual({ itemIds: [], habitIds: [11], diseaseIds: [], remark: [1, 0, 0] })
  expect(topPage.value).toMatchObject({ path: HISTORY, query: { sex: '0', id: '1', nextPageObj: '{}' } })
})

test('a form without steps uses those of the previous form', async () => {
  // `JSON.stringify` drops the undefined field, so the response has no `pageAddress` at all.
  server = { selfCheckIntroduce: { data: { pageAddress: undefined } } }
  storage.set('checkRoutePaths', [`/${GOOD}`])
  storage.set('checkRouteFormId', '1')
  expect(await loadStepPaths('2')).toEqual([`/${GOOD}`])
})

test('a link to a single step leads to the first page of the form', async () => {
  server = { selfCheckHabitList: { data: HABITS }, selfCheckIntroduce: FORM }
  await runInPage(() => useStep('goodHabits'), { path: GOOD })
  await advanceTime()
  expect(navigation.getOpenPages().map(({ path }) => path)).toEqual(['pages/grow/checkSex/CheckSex'])
})

test('a skipped step has no answers, and deselecting everything empties the draft', async () => {
  const open = () =>
    runInPage(() => useStep('history'), { path: HISTORY, query: { sex: 1, nextPageObj: { friendId: '6' } } })
  server = { getDiseaseList: { data: null }, selfCheckIntroduce: FORM }
  // An old answer, which must not survive when the step is skipped because the server has no
  // diseases to ask for.
  storage.set('medicalListData', [3])
  await open()
  await advanceTime()
  expect(readAnswers().diseaseIds).toEqual([])
  expect(navigation.getOpenPages().map(({ path }) => path)).toEqual(['pages/grow/improveData/ImproveData'])

  server.getDiseaseList = { data: [{ id: 1, diseaseVOList: [{ id: 3 }] }] }
  // The draft of form 1 for friend 6. It has to restore the selection, because skipping the step
  // has emptied the answers.
  storage.set('checkId1friendId6', { [HISTORY]: [3] })
  const { selectedIds, submitStep } = await open()
  await advanceTime()
  expect(selectedIds.value).toEqual([3])
  selectedIds.value = []
  await submitStep()
  // The key stays, with an empty list for the step, so the deselected disease does not come back.
  expect(storage.get('checkId1friendId6')).toEqual({ [HISTORY]: [] })
})

test('a friend whose id equals that of the user has a separate draft', async () => {
  await runInPage(() => undefined)
  saveCheckData({ formId: '1', friendId: '1' }, GOOD, [11])
  // The draft was saved with the id as a string and is found with a number, while the check
  // without a friend has none.
  expect([hasDraft({ formId: '1', friendId: 1 }), hasDraft({ formId: '1' })]).toEqual([true, false])
})

test.each([
  ['a rejection', { code: 1, msg: '自检表不存在' }, 1, false],
  ['a network error', undefined, 0, false],
  ['the request for a phone number', { code: 201, msg: '' }, 0, true],
])('the page of good habits after %s', async (_, answer, backs, prompted) => {
  const back = vi.spyOn(navigation, 'back')
  server = { selfCheckHabitList: answer }
  await runInPage(() => useStep('goodHabits'), { path: GOOD, query: { sex: 0, nextPageObj: {} } })
  await advanceTime(1600)
  expect(back).toHaveBeenCalledTimes(backs)
  expect(phonePrompt.isShown && phonePrompt.isMandatory).toBe(prompted)
})

test('the introduction asks for a phone number once, and loads again when the user returns', async () => {
  server = { selfCheckIntroduce: { code: 201, msg: '' } }
  const { form } = await runInPage(useIntro, { path: INTRO })
  await advanceTime()
  expect(topPage.value?.query).toEqual({ state: 'bind', code: '1', isAuth: '1' })
  await navigation.back()
  await advanceTime()
  // The server has answered 201 again on return, but the user stays on the introduction instead of
  // being sent away a second time.
  expect([getCurrentRoute(), sent.selfCheckIntroduce.length]).toEqual([INTRO, 2])

  await form.reload()
  await advanceTime()
  // Set after the reload, so the data can only come from the load that the return starts.
  server.selfCheckIntroduce = { data: { name: '自检' } }
  await navigation.back()
  await advanceTime()
  expect(form.data.value).toEqual({ name: '自检' })
})

test.each([
  [{ source: 1 }, INTRO],
  [{ source: 2, promoteId: 0 }, 'pages/grow/checkSex/CheckSex'],
])('a user without permission who starts a check by %o ends on %s', async (query, route) => {
  server = { selfCheckIntroduce: { data: { auth: false } } }
  const intro = await runInPage(useIntro, { path: INTRO, query })
  await advanceTime()
  // With source 1, the user stays where they are. With source 2, the check goes on to the choice
  // of the sex. `canCheckFriend` is true only in the first case.
  intro.checkForYou()
  expect([getCurrentRoute(), intro.canCheckFriend]).toEqual([route, route === INTRO])
})

test('a failed submission keeps the draft, and late data do not replace what the user has typed', async () => {
  server = {}
  storage.set('checkId1friendId6', { a: [1] })
  const query = { sex: 0, nextPageObj: { source: '6', friendId: '6', promoteId: '0' } }
  const { person, knownData, submit } = await runInPage(useFinalStep, { query })
  await submit()
  expect(feedback.toast?.text).toBe('姓名不能为空')

  person.value.name = '阿宝'
  server.getSelfCheckUserInfo = {
    data: { name: '旧名', birthday: new Date(1990, 4, 12).getTime(), height: 170, weight: 60 },
  }
  await knownData.reload()
  await advanceTime()
  await submit()
  expect(storage.get('checkId1friendId6')).toBeDefined()

  Object.assign(server, { getUserCheckList: { data: [] }, submitSelfCheck: { data: { selfCheckId: 9 } } })
  const sending = Promise.all([submit(), submit()])
  await navigation.push('pages/cycle/messageCenter/MessageCenter')
  await sending
  await navigation.back()
  await advanceTime()
  // One request is from the failed submission above, so the two simultaneous calls have sent only
  // one.
  expect(sent.submitSelfCheck).toHaveLength(2)
  expect(sent.submitSelfCheck[1]).toMatchObject({ name: '阿宝', sex: '0', shareId: '0', friendId: '6', habitIds: '' })
  expect(storage.get('checkId1friendId6')).toBeUndefined()
  expect(topPage.value?.query).toEqual({ ID: '9', submit: '1' })
})

// The response to the check is lost in each row. The values are the weight in the form afterwards,
// the days by which the listed check is dated later, whether the app recognises it as the lost
// one, and the id of the result that opens.
test.each([
  ['that has arrived leads to its result', 60, 0, true, '9'],
  ['that was changed since stays in the form', 61, 0, true, undefined],
  ['that has not arrived stays in the form, although another phone has submitted one since', 60, 3, false, undefined],
])('an unconfirmed check %s', async (_, weight, daysLater, found, result) => {
  const query = { sex: 0, nextPageObj: { friendId: '6' } }
  server = { getUserCheckList: { data: [] } }
  const { person, submit } = await runInPage(useFinalStep, { query })
  await advanceTime()
  Object.assign(person.value, { name: '阿宝', birthday: '2015-06-01', height: 130, weight: 60 })
  server = {}
  await submit()
  person.value.weight = weight
  // A date three days later is too far from the submission, so check 9 counts as another one, and
  // the form stays open without the message.
  server = { getUserCheckList: { data: [{ id: 9, checkDate: Date.now() + daysLater * 24 * 3600_000 }] } }
  const again = await runInPage(useFinalStep, { query })
  await advanceTime()
  expect(feedback.toast?.text === '上一次已经提交成功').toBe(found)
  expect([topPage.value?.query.ID, again.person.value.weight]).toEqual([result, weight])
})

test('a check that is started anew has nothing of the old draft', async () => {
  const whose = { formId: '1', friendId: 6 }
  const typed = () => runInPage(useFinalStep, { query: { sex: 0, nextPageObj: { friendId: '6' } } })
  server = {}
  ;(await typed()).person.value.height = 171
  // The key contains the form and the friend, so this is the unconfirmed attempt of the same
  // check.
  const doubt = createAttemptStore('check:1:6')
  doubt.set({ content: {}, sentAt: Date.now() })
  saveCheckData(whose, GOOD, [11])
  // Resuming comes first, because starting anew removes what both rounds look for: the typed
  // height, the draft and the unconfirmed attempt.
  for (const [resumes, height] of [
    [true, 171],
    [false, undefined],
  ] as const) {
    const resume = await runInPage(useResumePrompt)
    resume.startCheck(whose, () => undefined)
    resume.answerPrompt(resumes)
    const left = [(await typed()).person.value.height, hasDraft(whose), doubt.get() !== undefined]
    expect(left).toEqual([height, resumes, resumes])
  }
})

test.each([
  [[], false],
  [[{ id: 1 }], true],
])('with the people %o, the search box is visible: %s', async (people, shown) => {
  const component = () => h(PeopleList as unknown as Component, { placeholder: '找人', load: async () => people })
  await runInPage(() => undefined, { component })
  await advanceTime()
  expect(Boolean(document.querySelector('[aria-label="找人"]'))).toBe(shown)
})

test('the popup emits what the user has chosen, and emits that it closes before the page goes back', async () => {
  const heard: unknown[] = []
  // `push` returns the new length, so `ok` is true, and the call is recorded in the same
  // expression.
  vi.spyOn(navigation, 'back').mockImplementation(async () => ({ ok: heard.push('back') > 0 }))
  async function tapAll(chooseIndex: number, showCheck = true) {
    const hear = (what: unknown) => heard.push(what)
    const component = () => h(CheckTipsPopup, { showCheck, chooseIndex, onShowCheckTips: hear, onChooseGender: hear })
    await runInPage(() => undefined, { component })
    await advanceTime()
    for (const button of document.querySelectorAll<HTMLElement>('[role=dialog] button')) button.click()
    await advanceTime(10)
    return heard.splice(0)
  }
  expect(await tapAll(2)).toEqual([0, 1, true, 'back'])
  expect(await tapAll(3)).toEqual([true, 'back'])
  expect(await tapAll(2, false)).toEqual([])
  // `false` is the choice to check oneself. Checking a friend emits nothing but opens the list of
  // friends, and with that page on top, closing the popup does not go back.
  expect(await tapAll(1)).toEqual([false, true])
  expect(topPage.value).toMatchObject({ path: 'pages/grow/helpFriendCheck/HelpFriendCheck', query: { from: 'help' } })
})
