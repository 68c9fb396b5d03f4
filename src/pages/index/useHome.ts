import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import type { HomeFeed, HomeSection } from '@/apis/records/home'
import { runAfterPaint, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { isIos } from '@/platform/system'
import { circleOpen } from '@/services/circleTab'
import { loadHomeTab } from '@/services/homeFeed'
import { launchState } from '@/services/launchState'
import { onLoginEnd } from '@/store/session'
import { runWhenIdle } from '@/utils/wait'
import { audioSections } from './audioSections'
import { reuseUnchangedSections } from './feed'

/** How many rows of all sections the first screen has room for. */
const FIRST_SCREEN_ROWS = 3

/** Loads what the home tab shows, when it opens and whenever the user returns to it. */
export function useHome() {
  const page = usePage()
  const unreadCount = ref(0)
  /** Counts the responses of the server, so that components can react to each. */
  const loadCount = ref(0)
  /** Everything that the user doesn't see at first is rendered only after this is true. */
  const hasPaintedFirstScreen = ref(false)

  const feed = useRequest(
    async (): Promise<HomeFeed> => {
      const response = requireData(await loadHomeTab('feed'))
      const previousSections = feed.data.value?.classifyPojoList
      return {
        ...response,
        classifyPojoList: reuseUnchangedSections(response.classifyPojoList ?? [], previousSections),
      }
    },
    { immediate: false },
  )
  const menu = useRequest(() => loadHomeTab('menu'), { immediate: false })

  async function loadFeed() {
    const newFeed = await feed.reload()
    if (!newFeed) return
    unreadCount.value = newFeed.unreadMessageNumber ?? 0
    page.view.isGray = newFeed.grayDisplaySwitch === 1
    loadCount.value++
    runAfterPaint(() => {
      hasPaintedFirstScreen.value = true
    })
  }
  function load() {
    void loadFeed().then(() => runAfterPaint(circleOpen))
    void menu.reload()
  }

  load()
  // A user who returns may tap the next entry at once. That has priority over reloading.
  onReturn(() => runWhenIdle(load))
  // On iOS the tab stays open after the login has ended. It must not go on showing that user's messages and entries.
  onLoginEnd(() => {
    unreadCount.value = 0
    feed.reset()
    menu.reset()
    if (page.view.isVisible) load()
  })

  return {
    feed,
    menu,
    unreadCount,
    loadCount,
    load,
    isHeaderVisible: useHeaderVisibility(),
    hasPaintedFirstScreen,
    sections: computed(() => {
      const sections = feed.data.value?.classifyPojoList ?? []
      return hasPaintedFirstScreen.value ? sections : getFirstScreenSections(sections)
    }),
  }
}

function getFirstScreenSections(sections: HomeSection[]): HomeSection[] {
  let rowCount = 0
  return sections.filter((section) => {
    const startsOnFirstScreen = rowCount < FIRST_SCREEN_ROWS
    rowCount += countRows(section)
    return startsOnFirstScreen
  })
}

function countRows({ type, relevanceContent }: HomeSection): number {
  if (type in audioSections) return 1
  return Object.values(relevanceContent ?? {}).flat().length
}

/**
 * Whether to show banners and menu. While a new iOS version is under review, they are hidden. `undefined` until that is
 * known.
 */
function useHeaderVisibility() {
  const isVisible = ref<boolean | undefined>(isIos() ? undefined : true)
  if (isIos()) {
    launchState.iosHomeConfigVisibilityPromise.then(
      (isVisibleOnIos) => {
        isVisible.value = isVisibleOnIos
      },
      () => {
        isVisible.value = true
      },
    )
  }
  return isVisible
}
