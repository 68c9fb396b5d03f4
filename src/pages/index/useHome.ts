import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import type { HomeFeed } from '@/apis/records/home'
import { runAfterPaint, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { circleOpen } from '@/services/circleTab'
import { loadHomeTabPart } from '@/services/homeFeed'
import { onLoginEnd } from '@/store/session'
import { runWhenIdle } from '@/utils/wait'
import { getFirstScreenSections } from './firstScreen'
import { reuseUnchangedSections } from './sectionChanges'

/** Loads what the home tab shows, when it opens and whenever the user returns to it. */
export function useHome() {
  const page = usePage()
  const unreadCount = ref(0)
  /** Increases with each response of the server, so that components can react to it. */
  const loadCount = ref(0)
  /** Until this is true, only what the user sees first is rendered. */
  const hasPaintedFirstScreen = ref(false)

  const feed = useRequest(
    async (): Promise<HomeFeed> => {
      const response = requireData(await loadHomeTabPart('feed'))
      const previousSections = feed.data.value?.classifyPojoList
      return {
        ...response,
        classifyPojoList: reuseUnchangedSections(response.classifyPojoList ?? [], previousSections),
      }
    },
    { immediate: false },
  )
  const menu = useRequest(() => loadHomeTabPart('menu'), { immediate: false })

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
    // `circleOpen` asks the server whether the tab bar has a tab for the learning circle. The content is more urgent.
    void loadFeed().then(() => runAfterPaint(circleOpen))
    void menu.reload()
  }

  load()
  // A user who returns may want to open the next item at once. That has priority over reloading.
  onReturn(() => runWhenIdle(load))
  // On iOS, the home tab stays open after the login has ended. Messages and menu of the previous user must disappear.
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
    hasPaintedFirstScreen,
    sections: computed(() => {
      const sections = feed.data.value?.classifyPojoList ?? []
      return hasPaintedFirstScreen.value ? sections : getFirstScreenSections(sections)
    }),
  }
}
