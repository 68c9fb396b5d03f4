import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { usePhoneEntry } from '@/features/account/phone/usePhoneEntry'
import { currentRoute, topPage } from '@/navigation'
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
import { pass } from '../support/clock'
import { holdCalls } from '../support/heldCalls'
import { onPage } from '../support/onPage'

/** Races and refusals of the account's pages. Every call waits until the test answers it. */

const { reply, answer, waiting } = holdCalls()
const said = () => feedback.toast?.text

const show = () => void emitPageEvent(topPage.value!, 'show', undefined)

test('the mine tab shows and stores nothing of an earlier login', async () => {
  const { viewer, showsSkeleton } = await onPage(useMember)
  await answer('loadCoachPermission', { story: true })
  await answer('hasRole', true)
  await answer('memberIndex', { userinfo: { nickname: '教练', telephone: '1' } })
  await pass(50)
  expect([viewer.value.isCoach, showsSkeleton.value]).toEqual([true, false])
  expect(storage.get('userInfos')).toMatchObject({ nickname: '教练', identityColorValue: '120, 150, 208' })

  // What is there can be tapped while it loads again.
  show()
  await answer('hasRole', true)
  expect(showsSkeleton.value).toBe(false)
  startSession({ token: 'next', userinfo: { userId: 2, telephone: '2' } })
  await answer('loadCoachPermission', { story: true })
  await answer('memberIndex', { userinfo: { nickname: '教练', telephone: '1' } })
  await pass(50)
  expect(viewer.value).toMatchObject({ isCoach: false, canSeeCompany: false })
  expect([viewer.value.member, session.userinfo.telephone, showsSkeleton.value]).toEqual([{}, '2', true])
})

test('switch taps go out in order; a refused one is put back at once, a lost one is asked for', async () => {
  const { isOn, changeSetting } = await onPage(useSettings)
  const fans = SETTING_TOGGLES[2]
  await answer('aboutus', { pushSetup: { pushFans: '1' }, userinfo: { otherCanSeetelephone: '1' } })
  expect([isOn(fans), isOn(SETTING_TOGGLES[4])]).toEqual([true, false])

  for (const on of [false, true, false]) void changeSetting(fans, on)
  await pass()
  expect([isOn(fans), waiting().length]).toEqual([false, 1])
  expect((await answer('pushFansSetup', true)).pushFans).toBe('2')
  expect((await answer('pushFansSetup', true)).pushFans).toBe('1')
  expect(isOn(fans)).toBe(false)
  await reply('pushFansSetup', { code: 1, msg: '设置有误' })
  expect([isOn(fans), said()]).toEqual([true, '更改设置失败'])
  await answer('aboutus', { pushSetup: { pushFans: 1 } })

  void changeSetting(fans, false)
  await reply('pushFansSetup', 'lost')
  await answer('aboutus', { pushSetup: { pushFans: 2 } })
  expect([isOn(fans), said()]).toEqual([false, '已关闭'])

  void changeSetting(fans, true)
  await reply('pushFansSetup', { code: 9, msg: '无token信息' })
  expect(topPage.value?.path).toBe(LOGIN_PAGE)
})

test('a show refreshes the card’s code, and its texts only while none is unsaved', async () => {
  const { card, form, save } = await onPage(useCard)
  await answer('buessinessShow', { tel: '138', profession: '教师', address: '杭州' })
  await save()
  expect([said(), form.telphone]).toEqual(['姓名不能为空', '138'])

  form.realname = '小鹿'
  show()
  await answer('buessinessShow', { realname: '别人', qrStatus: 1 })
  expect([form.realname, form.address, card.data.value?.qrStatus]).toEqual(['小鹿', '杭州', 1])

  void save()
  expect(await answer('buessinessSetting')).toMatchObject({ realname: '小鹿', telphone: '138', beUse: '0' })
  show()
  await answer('buessinessShow', { realname: '陆晓雯' })
  expect(form.realname).toBe('陆晓雯')
})

const HERE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const LOGIN = 'pages/appLogin/AppLogin'
async function coolingOff(countDown: number) {
  const made = await onPage(useCoolingOff, { path: HERE })
  await answer('cancelCalmPage', { countDown })
  return made
}

test.each([
  [0, LOGIN, 't'],
  [1, HERE, 't'],
  [20003, 'pages/index/Index', 't'],
  [20004, LOGIN, ''],
])('a withdrawal answered with %i ends on %s', async (code, route, token) => {
  const { cancelDeletion, isDialogOpen } = await coolingOff(600)
  isDialogOpen.value = true
  void cancelDeletion()
  await reply('withdrawTheApplication', { code, msg: '说明' })
  if (code) expect(said()).toBe('说明')
  await pass(1500)
  expect([currentRoute(), session.token, isDialogOpen.value]).toEqual([route, token, false])
})

test('the cooling-off counts whole hours, and its end clears the phone', async () => {
  const { timeLeft } = await coolingOff(168 * 3600)
  expect(Object.values(timeLeft.value)).toEqual(['168', '00', '00'])
  storage.set('agreePrivacy', 1)
  show()
  await answer('cancelCalmPage', { countDown: 2 })
  await pass(2100)
  expect([currentRoute(), storage.keys()]).toEqual([LOGIN, []])
})

async function binding() {
  const leavePage = vi.fn()
  const made = await onPage(() => usePhoneEntry({ toUserInfo: (phone) => phone, leavePage }), {
    query: { state: 'bind', code: 1 },
  })
  setBindTel(false)
  return { ...made, leavePage }
}

test.each([
  ['86', '', '', '请输入手机号码'],
  ['86', '1', '', '验证码不能为空'],
  ['86', '1', '123', '验证码格式不正确'],
  ['65', '1', '', '密码不能为空'],
  ['65', '1', '12345', '密码格式不正确'],
])('+%s %j with the proof %j is not sent', async (areaCode, telNumber, codeNumber, words) => {
  const { form, confirm } = await binding()
  form.areaCode = areaCode
  await nextTick()
  Object.assign(form, { telNumber, codeNumber })
  await confirm()
  expect([said(), waiting()]).toEqual([words, []])
})

test('a code goes only to a free number, and locks the button for 61 seconds', async () => {
  const { form, sms } = await binding()
  form.telNumber = '13912345678'
  void sms.sendCode()
  await reply('checkUserPhoneNotExists', { code: 1, msg: '该手机号已注册' })
  await answer('settings', { telephone: '13800000000' })
  expect([waiting(), sms.isLocked, feedback.dialogs.at(-1)?.title]).toEqual([[], false, '该手机号已注册'])
  dismissTopDialog()
  await pass()

  void sms.sendCode()
  await answer('checkUserPhoneNotExists')
  await answer('loginSendVerifyCode')
  const labels = [sms.label]
  for (const ms of [1000, 59_000, 1000]) labels.push(await pass(ms).then(() => sms.label))
  expect(labels).toEqual(['60s后重新获取', '59s后重新获取', '0s后重新获取', '发送验证码'])
})

test('a binding that is turned down stores nothing and may be tried again; a good one goes out once', async () => {
  const { form, confirm, leavePage } = await binding()
  Object.assign(form, { telNumber: '13912345678', codeNumber: '1234' })
  void confirm()
  await answer('bindTel', { flag: false, promptMessage: '已被绑定' })
  expect([said(), session.isBindTel, session.userinfo.telephone]).toEqual(['已被绑定', 0, undefined])

  void confirm()
  await answer('bindTel', { flag: true })
  void confirm()
  await pass(1500)
  expect([session.isBindTel, session.userinfo.telephone, waiting()]).toEqual([1, '13912345678', []])
  expect(leavePage).toHaveBeenCalledOnce()
})

test('a number that is the member’s own is never called taken', async () => {
  const { form, sms, leavePage } = await binding()
  form.telNumber = '13912345678'
  void sms.sendCode()
  await reply('checkUserPhoneNotExists', { code: 1, msg: '该手机号已注册' })
  await answer('settings', { telephone: '13912345678' })
  expect([said(), session.isBindTel]).toEqual(['您已绑定该手机号', 1])
  await pass(1500)
  expect(leavePage).toHaveBeenCalledOnce()
})
