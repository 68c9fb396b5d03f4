/** What the links in the menu of the home tab open. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { MENU_LINK_ID, MINI_PROGRAM_LINK_TYPE, type Menu, type MenuLink } from '@/apis/records/home'
import { getLinkBadge, openMenuLink } from '@/features/home/menuLinks'
import { getCurrentPath, relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { resumeLoginPrompts } from '@/store/loginPage'
import { endSession, startSession } from '@/store/session'

const START_PAGE = 'pages/agreement/agreement'
const LOGIN_PAGE = 'pages/appLogin/AppLogin'
const COURSE_PAGE = 'pages/home/courseDetail/CourseDetail'

/** This id isn't in `MENU_LINK_ID`, so the app has no special rule for the link. */
const ORDINARY_LINK_ID = 20

/**
 * `type` stays undefined unless a case passes it, so a link counts as a mini program only where a
 * test asks for that.
 */
const createLink = (id: number, url: string, type?: number): MenuLink => ({ id, url, type, name: '' })
const campsLink = createLink(MENU_LINK_ID.CAMPS, '/pages/home/zarvicTraining/ZarvicTraining')
/**
 * The status is fixed at 1, so the count alone separates the cases: 0 shows a message, 1 opens the
 * list page with the id 9, and 2 opens the page without an id.
 */
const createMenuWithCamps = (count: number): Menu => ({
  zarvicTrainingInfo: { trainingStatus: 1, zarvicTrainingCount: count, trainingId: 9 },
})

// Session, prompt, toast and page stack live in modules and outlast a test. Without this reset, a
// toast or page left by one test could satisfy the checks of the next.
beforeEach(async () => {
  endSession('deleted') // The reason doesn't matter here.
  phonePrompt.isShown = false
  feedback.toast = undefined
  await relaunch(START_PAGE)
  // The app doesn't reopen a closed login page until the user touches the screen. This stands for the touch.
  resumeLoginPrompts()
})

describe('a user who is logged in', () => {
  // This runs after the outer hook, which has just ended the session. The other groups start none,
  // so their user remains a guest.
  beforeEach(() => startSession({ token: 't', userinfo: { userId: 1 } }))

  test.each<{ name: string; link: MenuLink; menu?: Menu; path: string; query: object }>([
    {
      name: 'the main column, with the other parameters of the link',
      link: createLink(MENU_LINK_ID.COURSES, '/pages/home/curriculum/Curriculum?from=menu'),
      menu: { mainColumnId: 5 },
      path: 'pages/home/curriculum/Curriculum',
      query: { from: 'menu', columnId: '5' },
    },
    {
      name: 'the only training camp',
      link: campsLink,
      menu: createMenuWithCamps(1),
      path: 'pages/home/zarvicTrainingList/ZarvicTrainingList',
      query: { id: '9' },
    },
    {
      name: 'the list of several training camps',
      link: campsLink,
      menu: createMenuWithCamps(2),
      path: 'pages/home/zarvicTraining/ZarvicTraining',
      query: {},
    },
    {
      name: 'a training, and adds that the user came from the menu',
      link: createLink(ORDINARY_LINK_ID, '/pages/profile/aiShortVideo/Detail?id=3'),
      path: 'pages/profile/aiShortVideo/Detail',
      query: { id: '3', entryScene: 'quick_link' },
    },
  ])('for a user who is logged in, a link opens $name', async ({ link, menu = {}, path, query }) => {
    // `menu` falls back to an empty object, since only the links to the main column and the camps
    // need data from it here.
    await openMenuLink(link, menu)
    expect(getCurrentPath()).toBe(path)
    // Query values are strings. For the main column, `from=menu` is kept from the address and the
    // number 5 is added as '5'.
    expect(topPage.value!.query).toEqual(query)
  })

  test('the user sees a message if no training camp is open', async () => {
    await openMenuLink(campsLink, createMenuWithCamps(0))
    expect(feedback.toast?.text).toBe('训练营未开启')
    // A message alone isn't enough: the path shows that the app has not opened an empty list as
    // well.
    expect(getCurrentPath()).toBe(START_PAGE)
  })

  test('the user needs a phone number for the self-checks', async () => {
    // The session of this group has a user id but no telephone, which is why the prompt appears
    // instead of the page.
    await openMenuLink(createLink(MENU_LINK_ID.SELF_CHECKS, '/pages/grow/checkList/CheckList'), {})
    expect(phonePrompt.isShown).toBe(true)
    expect(getCurrentPath()).toBe(START_PAGE)
  })
})

describe('a guest on iOS', () => {
  beforeEach(() => {
    // The app sees an iPhone in the user agent. This has to be in place before the link is opened,
    // because the kind of device matters for guests.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
  })

  // All links lead to a page that is open to guests. So only the kind of link can be the reason for the login page.
  test.each([
    { name: 'a course', link: createLink(ORDINARY_LINK_ID, `/${COURSE_PAGE}?courseId=1`), path: COURSE_PAGE },
    {
      name: 'the login page in place of a personal page',
      link: createLink(MENU_LINK_ID.SELF_CHECKS, `/${COURSE_PAGE}`),
      path: LOGIN_PAGE,
    },
    {
      name: 'the login page in place of a web page',
      link: createLink(ORDINARY_LINK_ID, `https://velmora.example/${COURSE_PAGE}`),
      path: LOGIN_PAGE,
    },
    {
      name: 'the login page in place of a mini program',
      link: createLink(ORDINARY_LINK_ID, `/${COURSE_PAGE}`, MINI_PROGRAM_LINK_TYPE),
      path: LOGIN_PAGE,
    },
  ])('for a guest on iOS, a link opens $name', async ({ link, path }) => {
    await openMenuLink(link, {})
    // `waitFor` repeats the check until it passes or time runs out. A single check right after the
    // call could still find the start page in the three login cases.
    await vi.waitFor(() => expect(getCurrentPath()).toBe(path)) // The login page opens a moment later.
  })
})

test('from the menu page, a guest can open an ordinary link', async () => {
  // The third argument says where the tap happened. The other groups omit it and so test the
  // default.
  await openMenuLink(createLink(ORDINARY_LINK_ID, '/pages/shop/Shop'), {}, 'menuPage')
  expect(getCurrentPath()).toBe('pages/shop/Shop')
})

test('from the menu page, a guest has to log in for a personal page', async () => {
  // The same link shows the phone prompt to a member. A guest is sent to the login instead, so the
  // session is checked before the phone number.
  await openMenuLink(createLink(MENU_LINK_ID.SELF_CHECKS, '/pages/grow/checkList/CheckList'), {}, 'menuPage')
  await vi.waitFor(() => expect(getCurrentPath()).toBe(LOGIN_PAGE))
})

describe('the badge of the link to the goals', () => {
  const getGoalsBadge = (haveUserGoal: Menu['haveUserGoal']) =>
    getLinkBadge(createLink(MENU_LINK_ID.GOALS, ''), { haveUserGoal })

  test('the badge is a dot if the user has no goal', () => {
    const DOT = true
    // `toBe` doesn't convert types, so a count of 1 would not pass for the dot.
    expect(getGoalsBadge({ haveGoal: false })).toBe(DOT)
  })

  test('the badge is the number of goals that need a check-in', () => {
    expect(getGoalsBadge({ haveGoal: true, goalCount: 3 })).toBe(3)
  })

  test('the badge does not appear if no goal needs a check-in', () => {
    // 0 stands for no badge. It must stay distinct from `true`, which a user without a goal gets.
    expect(getGoalsBadge({ haveGoal: true, goalCount: 0 })).toBe(0)
  })

  test('the badge does not appear on other links', () => {
    // The goal data is the same as in the test of the dot, so only the id of the link can be the
    // reason for 0.
    expect(getLinkBadge(createLink(ORDINARY_LINK_ID, ''), { haveUserGoal: { haveGoal: false } })).toBe(0)
  })
})
