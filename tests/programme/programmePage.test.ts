/** What a page of the class programme shows while it loads, after errors, and after the login has changed. */

import { describe, expect, test, vi } from 'vitest'
import { createRejection, RequestError } from '@/apis/http'
import { useProgrammePage, type ProgrammePageOptions } from '@/features/programme/useProgrammePage'
import { back, push } from '@/navigation'
import { endSession, startSession } from '@/store/session'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

const OTHER_PAGE = 'pages/zarvic/class/Index'

const createConnectionError = () => new RequestError('网络异常，请稍后再试!')
const createServerRejection = (msg: string) => createRejection({ code: 1, msg })

type PageOptions = Omit<ProgrammePageOptions<number, string>, 'load'>

/**
 * Opens a page that loads the string `first`, as a user who is logged in. The `scope` is the id in the page's query, or
 * `null` if the query is invalid.
 *
 * In the result, `pageState` is what the page shows instead of its content. It is `undefined` while the content is on
 * screen.
 */
async function openPage(options: Partial<PageOptions> = {}) {
  const load = vi.fn(async () => 'first')
  const page = await runInPage(() =>
    useProgrammePage({ scope: 7, load, invalidEntry: { title: '入口无效' }, leavePage: () => {}, ...options }),
  )
  await waitForPromises()
  return { ...page, load }
}

test('a page with an invalid query loads nothing, and offers a button that leaves the page', async () => {
  const leavePage = vi.fn()
  const { pageState, load, runStateAction } = await openPage({ scope: null, leavePage })
  expect(pageState.value).toEqual({ state: 'error', title: '入口无效', actionLabel: '返回' })
  runStateAction() // The user taps this button.
  expect(load).not.toHaveBeenCalled()
  expect(leavePage).toHaveBeenCalledOnce()
})

describe('after a failed reload', () => {
  test('the page keeps its content after a reload without a connection', async () => {
    const { pageState, data, load, reload } = await openPage()
    load.mockRejectedValueOnce(createConnectionError())
    await reload()
    expect(pageState.value).toBeUndefined()
    expect(data.value).toBe('first')
  })

  test('the page loses its content after a reload if the user has no access any more', async () => {
    const { pageState, data, load, reload } = await openPage()
    load.mockRejectedValueOnce(createServerRejection('ZV_PERIOD_ACCESS_DENIED'))
    await reload()
    expect(pageState.value?.state).toBe('forbidden')
    expect(data.value).toBeUndefined()
  })

  test.each(['ZV_AUTH_REQUIRED', '无token信息'])('the page offers the login if the server says "%s"', async (msg) => {
    const { pageState, load, reload } = await openPage()
    load.mockRejectedValueOnce(createServerRejection(msg))
    await reload()
    expect(pageState.value).toMatchObject({ state: 'unauthenticated', actionLabel: '登录' })
  })
})

test('the page removes its content when the login ends, and loads it again after the next login', async () => {
  const { pageState, data, load } = await openPage({ loggedOut: { title: '请先登录' } })
  endSession('expired')
  await waitForPromises()
  expect(pageState.value?.title).toBe('请先登录')
  expect(data.value).toBeUndefined()
  expect(load).toHaveBeenCalledTimes(1)

  load.mockResolvedValue('second')
  startSession({ token: 'u', userinfo: { userId: 2 } })
  await waitForPromises()
  expect(pageState.value).toBeUndefined()
  expect(data.value).toBe('second')
})

// Actions such as sharing a license call `getFreshData` first, to make sure that the user still may do this.
describe('`getFreshData`', () => {
  test('`getFreshData` rejects if there is no connection, and the page keeps its content', async () => {
    const { pageState, data, load, getFreshData } = await openPage()
    load.mockRejectedValueOnce(createConnectionError())
    await expect(getFreshData()).rejects.toThrow('网络异常')
    expect(pageState.value).toBeUndefined()
    expect(data.value).toBe('first')
  })

  test('`getFreshData` returns nothing while another page covers this one, so that the action does not go on', async () => {
    const { pageState, data, getFreshData } = await openPage()
    await push(OTHER_PAGE)
    expect(await getFreshData()).toBeUndefined()
    expect(pageState.value).toBeUndefined()
    expect(data.value).toBe('first')
  })
})

test('a page with `reloadOnReturn` keeps its older content on screen until the new content has arrived', async () => {
  const { pageState, data, load } = await openPage({ reloadOnReturn: true })
  await push(OTHER_PAGE)
  load.mockResolvedValue('second')
  await back()
  expect(pageState.value).toBeUndefined()
  expect(data.value).toBe('first')
  await waitForPromises()
  expect(data.value).toBe('second')
})
