/*
 * Runs the logic of several account pages without their templates and plays the server for it. A
 * test opens the logic with `runInPage`, starts an action without awaiting it, answers the pending
 * requests by name in the order in which they go out, and then checks the returned state, the
 * session or the toast. `void` marks the actions that can't be awaited, because they finish only
 * after an answer that comes later in the test. The session, the storage and the toast are module
 * state that the tests share with the app, and time passes through `advanceTime`.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { usePhoneEntry } from '@/features/account/phone/usePhoneEntry'
import { getCurrentRoute, topPage } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { useMember } from '@/pages/mine/useMember'
import { useCoolingOff } from '@/pages/profile/logoutCalmTime/useCoolingOff'
import { SETTING_TOGGLES } from '@/pages/profile/mySetting/switches'
import { useSettings } from '@/pages/profile/mySetting/useSettings'
import { useCard } from '@/pages/profile/peopleCard/useCard'
import { dismissTopDialog, feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { LOGIN_PAGE } from '@/store/gate'
import { session, setBindTel, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

/** Races and refusals of the account's pages. Every call waits until the test answers it. */

const { respond, respondWith, loseResponse, getPendingNames } = holdRequests()
/**
 * Reads the toast when it is called, so a call after a later step gives that step's message, or
 * undefined if there is no toast.
 */
const said = () => feedback.toast?.text

/**
 * Imitates the return to a page that is already open, which makes its logic load again. It needs
 * an open page, and the requests that it starts are left for the test to answer.
 */
const show = () => void emitPageEvent(topPage.value!, 'show', undefined)

test('the mine tab shows and stores nothing of an earlier login', async () => {
  const { viewer, showsSkeleton } = await runInPage(useMember)
  await respond('loadCoachPermission', { story: true })
  await respond('hasRole', true)
  await respond('memberIndex', { userinfo: { nickname: '教练', telephone: '1' } })
  await advanceTime(50)
  expect([viewer.value.isCoach, showsSkeleton.value]).toEqual([true, false])
  expect(storage.get('userInfos')).toMatchObject({ nickname: '教练', identityColorValue: '120, 150, 208' })

  // What is there can be tapped while it loads again.
  show()
  // Answers just one of the requests of the second load. The other two stay open until another
  // user has logged in.
  await respond('hasRole', true)
  expect(showsSkeleton.value).toBe(false)
  // The new login comes while `loadCoachPermission` and `memberIndex` of the old one are still
  // pending. Their late answers must be dropped: otherwise member 2 would see the coach's name and
  // get the telephone '1' in the session.
  startSession({ token: 'next', userinfo: { userId: 2, telephone: '2' } })
  await respond('loadCoachPermission', { story: true })
  await respond('memberIndex', { userinfo: { nickname: '教练', telephone: '1' } })
  await advanceTime(50)
  expect(viewer.value).toMatchObject({ isCoach: false, canSeeCompany: false })
  expect([viewer.value.member, session.userinfo.telephone, showsSkeleton.value]).toEqual([{}, '2', true])
})

test('switch taps go out in order; a refused one is put back at once, a lost one is asked for', async () => {
  const { isOn, changeSetting } = await runInPage(useSettings)
  const fans = SETTING_TOGGLES[2]
  await respond('aboutus', { pushSetup: { pushFans: '1' }, userinfo: { otherCanSeetelephone: '1' } })
  expect([isOn(fans), isOn(SETTING_TOGGLES[4])]).toEqual([true, false])

  // The taps ask for off, on and off. The switch shows the last one at once, but a single request
  // is pending, since the next goes out only after the previous answer. In the requests, '2' is
  // off and '1' is on.
  for (const on of [false, true, false]) void changeSetting(fans, on)
  await advanceTime()
  expect([isOn(fans), getPendingNames().length]).toEqual([false, 1])
  expect((await respond('pushFansSetup', true)).pushFans).toBe('2')
  expect((await respond('pushFansSetup', true)).pushFans).toBe('1')
  expect(isOn(fans)).toBe(false)
  // Refuses the third tap, so the switch falls back to on, the value of the second and last
  // accepted request. This is checked before `aboutus` is answered, so it doesn't depend on the
  // reload.
  await respondWith('pushFansSetup', { code: 1, msg: '设置有误' })
  expect([isOn(fans), said()]).toEqual([true, '更改设置失败'])
  await respond('aboutus', { pushSetup: { pushFans: 1 } })

  void changeSetting(fans, false)
  // After a lost response nobody knows whether the server saved the value, so the app asks for it.
  // The answer 2 means off, which is what the tap wanted, and the user therefore reads the message
  // of a success.
  await loseResponse('pushFansSetup')
  await respond('aboutus', { pushSetup: { pushFans: 2 } })
  expect([isOn(fans), said()]).toEqual([false, '已关闭'])

  void changeSetting(fans, true)
  await respondWith('pushFansSetup', { code: 9, msg: '无token信息' })
  expect(topPage.value?.path).toBe(LOGIN_PAGE)
})

test('a show refreshes the card’s code, and its texts only while none is unsaved', async () => {
  const { card, form, save } = await runInPage(useCard)
  await respond('buessinessShow', { tel: '138', profession: '教师', address: '杭州' })
  await save()
  expect([said(), form.telphone]).toEqual(['姓名不能为空', '138'])

  // Makes the form differ from what was loaded. The next answer may then change `qrStatus`, but
  // neither replace the typed name nor empty the address that it lacks.
  form.realname = '小鹿'
  show()
  await respond('buessinessShow', { realname: '别人', qrStatus: 1 })
  expect([form.realname, form.address, card.data.value?.qrStatus]).toEqual(['小鹿', '杭州', 1])

  void save()
  // `respond` returns what the app had sent. Once this save is accepted, nothing is unsaved, so
  // the name in the next answer replaces the typed one.
  expect(await respond('buessinessSetting')).toMatchObject({ realname: '小鹿', telphone: '138', beUse: '0' })
  show()
  await respond('buessinessShow', { realname: '陆晓雯' })
  expect(form.realname).toBe('陆晓雯')
})

const HERE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const LOGIN = 'pages/appLogin/AppLogin'
/**
 * Opens the page and answers its first request, so a test starts with a running countdown of that
 * many seconds.
 */
async function coolingOff(countDown: number) {
  const made = await runInPage(useCoolingOff, { path: HERE })
  await respond('cancelCalmPage', { countDown })
  return made
}

// Columns: the code of the answer, the page on which the user ends, and the token that is left.
// With 0 the user reaches the login page but keeps the token 't', whereas 20004 leads there with
// the token emptied. With 1 the user stays. The dialog closes in these four cases.
test.each([
  [0, LOGIN, 't'],
  [1, HERE, 't'],
  [20003, 'pages/index/Index', 't'],
  [20004, LOGIN, ''],
])('a withdrawal answered with %i ends on %s', async (code, route, token) => {
  // 600 seconds are far more than the 1.5 that pass below, so the end of the countdown can't be
  // what changes the page.
  const { cancelDeletion, isDialogOpen } = await coolingOff(600)
  isDialogOpen.value = true
  void cancelDeletion()
  await respondWith('withdrawTheApplication', { code, msg: '说明' })
  if (code) expect(said()).toBe('说明')
  await advanceTime(1500)
  expect([getCurrentRoute(), session.token, isDialogOpen.value]).toEqual([route, token, false])
})

test('the cooling-off counts whole hours, and its end clears the phone', async () => {
  // Seven days stay '168' hours and don't turn into days. The comparison also fixes the order of
  // the fields: hours, minutes, seconds.
  const { timeLeft } = await coolingOff(168 * 3600)
  expect(Object.values(timeLeft.value)).toEqual(['168', '00', '00'])
  storage.set('agreePrivacy', 1)
  show()
  // The second answer replaces the long countdown by 2 seconds, and 2.1 seconds later it has
  // ended. Even `agreePrivacy`, stored just before, must be gone then.
  await respond('cancelCalmPage', { countDown: 2 })
  await advanceTime(2100)
  expect([getCurrentRoute(), storage.keys()]).toEqual([LOGIN, []])
})

async function binding() {
  const leavePage = vi.fn()
  const made = await runInPage(() => usePhoneEntry({ toUserInfo: (phone) => phone, leavePage }), {
    query: { state: 'bind', code: 1 },
  })
  // Has to follow `runInPage`, which sets up the session. The tests below rely on starting with
  // `isBindTel` 0.
  setBindTel(false)
  return { ...made, leavePage }
}

// The number is checked before the proof, and an empty proof before a malformed one. The area code
// decides what the proof is: a code for 86, a password for 65.
test.each([
  ['86', '', '', '请输入手机号码'],
  ['86', '1', '', '验证码不能为空'],
  ['86', '1', '123', '验证码格式不正确'],
  ['65', '1', '', '密码不能为空'],
  ['65', '1', '12345', '密码格式不正确'],
])('+%s %j with the proof %j is not sent', async (areaCode, telNumber, codeNumber, words) => {
  const { form, confirm } = await binding()
  form.areaCode = areaCode
  // Lets the change of area code take effect first. Filled in earlier, the proof could be cleared
  // again and the wrong message would appear.
  await nextTick()
  Object.assign(form, { telNumber, codeNumber })
  await confirm()
  expect([said(), getPendingNames()]).toEqual([words, []])
})

test('a code goes only to a free number, and locks the button for 61 seconds', async () => {
  const { form, sms } = await binding()
  form.telNumber = '13912345678'
  void sms.sendCode()
  await respondWith('checkUserPhoneNotExists', { code: 1, msg: '该手机号已注册' })
  // The user's own number differs from the one entered, so that one belongs to someone else: a
  // dialog opens, no code is requested and the button stays usable.
  await respond('settings', { telephone: '13800000000' })
  expect([getPendingNames(), sms.isLocked, feedback.dialogs.at(-1)?.title]).toEqual([[], false, '该手机号已注册'])
  dismissTopDialog()
  await advanceTime()

  void sms.sendCode()
  await respond('checkUserPhoneNotExists')
  await respond('loginSendVerifyCode')
  const labels = [sms.label]
  // Reads the label after 1, 60 and 61 seconds. '0s' is still shown for a full second, which is
  // why the lock lasts 61 seconds and not 60.
  for (const ms of [1000, 59_000, 1000]) labels.push(await advanceTime(ms).then(() => sms.label))
  expect(labels).toEqual(['60s后重新获取', '59s后重新获取', '0s后重新获取', '发送验证码'])
})

test('a binding that is turned down stores nothing and may be tried again; a good one goes out once', async () => {
  const { form, confirm, leavePage } = await binding()
  Object.assign(form, { telNumber: '13912345678', codeNumber: '1234' })
  void confirm()
  // The request itself succeeds here, and only `flag` tells that the number was turned down. Code
  // that looked at the response code alone would store the number.
  await respond('bindTel', { flag: false, promptMessage: '已被绑定' })
  expect([said(), session.isBindTel, session.userinfo.telephone]).toEqual(['已被绑定', 0, undefined])

  void confirm()
  await respond('bindTel', { flag: true })
  // Confirms again after the success but before the page has closed. This must neither send a
  // request nor call `leavePage` a second time.
  void confirm()
  await advanceTime(1500)
  expect([session.isBindTel, session.userinfo.telephone, getPendingNames()]).toEqual([1, '13912345678', []])
  expect(leavePage).toHaveBeenCalledOnce()
})

test('a number that is the member’s own is never called taken', async () => {
  const { form, sms, leavePage } = await binding()
  form.telNumber = '13912345678'
  void sms.sendCode()
  await respondWith('checkUserPhoneNotExists', { code: 1, msg: '该手机号已注册' })
  // The same answer as for a taken number, but now the user's own number equals the one entered.
  // It counts as bound without a code, and the page closes after the message.
  await respond('settings', { telephone: '13912345678' })
  expect([said(), session.isBindTel]).toEqual(['您已绑定该手机号', 1])
  await advanceTime(1500)
  expect(leavePage).toHaveBeenCalledOnce()
})
