import { computed, ref } from 'vue'
import { required } from '@/apis/http'
import type { HomeFeed, HomeSection } from '@/apis/records/home'
import { afterPaint, useRecord } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { isIos } from '@/platform/system'
import { askHome } from '@/services/homeFeed'
import { circleOpen, launch } from '@/services/launch'
import { onLoginEnd } from '@/store/session'
import { whenIdle } from '@/utils/wait'
import { keepUnchanged } from './feed'
import { sounds } from './sounds'

/** The sections that a screen holds: they are drawn at once, the others right after them. */
function firstScreen(sections: HomeSection[]): HomeSection[] {
  let rows = 0
  return sections.filter((section) => {
    const before = rows
    rows += section.type in sounds ? 1 : Object.values(section.relevanceContent ?? {}).flat().length
    return before < ROWS
  })
}
const ROWS = 3

/** What the tab shows. It asks the server anew whenever the tab comes to the front. */
export function useHome() {
  const page = usePage()
  const unread = ref(0)
  const loads = ref(0)
  const whole = ref(false)

  const feed = useRecord(
    async (): Promise<HomeFeed> => {
      const found = required(await askHome('feed'))
      return {
        ...found,
        classifyPojoList: keepUnchanged(found.classifyPojoList ?? [], feed.data.value?.classifyPojoList),
      }
    },
    { now: false },
  )
  const menu = useRecord(() => askHome('menu'), { now: false })

  async function loadFeed() {
    const found = await feed.reload()
    if (!found) return
    unread.value = found.unreadMessageNumber ?? 0
    page.view.grey = found.grayDisplaySwitch === 1
    loads.value++
    afterPaint(() => {
      whole.value = true
    })
  }
  function load() {
    void loadFeed().then(() => afterPaint(circleOpen))
    void menu.reload()
  }
  // The first answers are on their way before the tab is drawn; whoever comes back sees the tab first.
  load()
  onReturn(() => whenIdle(load)) // whoever taps the next row goes first
  // On iOS the tab outlives a login, and a refresh that fails would keep that member's messages and entries.
  onLoginEnd(() => {
    unread.value = 0
    feed.forget()
    menu.forget()
    if (page.view.shown) load()
  })

  return {
    feed,
    menu,
    unread,
    loads,
    load,
    headShown: useHeadShown(),
    /** The first screen has been painted, and nothing waits for the rest any more. */
    whole,
    sections: computed(() => {
      const all = feed.data.value?.classifyPojoList ?? []
      return whole.value ? all : firstScreen(all)
    }),
  }
}

/** Banners and menu stay away while an iOS version is under review; undefined until that is known. */
function useHeadShown() {
  const shown = ref<boolean | undefined>(isIos() ? undefined : true)
  if (isIos())
    launch.iosHomeConfigVisibilityPromise.then(
      (visible) => {
        shown.value = visible
      },
      () => {
        shown.value = true
      },
    )
  return shown
}
