import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import type { HomeFeed } from '@/apis/records/home'
import { runAfterPaint, useRequest } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { updateCircleTab } from '@/services/circleTab'
import { loadHomeTabPart } from '@/services/homeFeed'
import { onSessionEnd } from '@/store/session'
import { toList } from '@/utils/lists'
import { runWhenIdle } from '@/utils/wait'
import { getFirstScreenSections } from './firstScreen'
import { reuseUnchangedSections } from './sectionChanges'

/** Loads what the home tab shows, when it opens and whenever the user returns to it. */
export function useHomeTab() {
  const page = usePage()
  /** Everything on the home tab except the menu. */
  const feed = useRequest(requestFeed, { immediate: false })
  const menu = useRequest(() => loadHomeTabPart('menu'), { immediate: false })
  const unreadCount = ref(0)
  /** Increases whenever the feed has been loaded. Then another pop-up picture may appear, and played recordings reset. */
  const feedLoadCount = ref(0)
  /** Whether the first screen has been drawn. Until then, only what the user sees first is rendered. */
  const hasPaintedFirstScreen = ref(false)
  const sections = computed(() => {
    const allSections = feed.data.value?.classifyPojoList ?? []
    return hasPaintedFirstScreen.value ? allSections : getFirstScreenSections(allSections)
  })

  async function requestFeed(): Promise<HomeFeed> {
    const newFeed = requireData(await loadHomeTabPart('feed'))
    const previousSections = feed.data.value?.classifyPojoList
    return { ...newFeed, classifyPojoList: reuseUnchangedSections(toList(newFeed.classifyPojoList), previousSections) }
  }

  async function loadFeed() {
    const newFeed = await feed.reload()
    if (!newFeed) return
    unreadCount.value = newFeed.unreadMessageNumber ?? 0
    // On days of mourning, the page is shown without colors.
    page.view.isGray = newFeed.grayDisplaySwitch === 1
    feedLoadCount.value++
    runAfterPaint(() => {
      hasPaintedFirstScreen.value = true
    })
  }

  function load() {
    // Whether the tab bar has a tab for the learning circle is less urgent than the content.
    void loadFeed().then(() => runAfterPaint(updateCircleTab))
    void menu.reload()
  }

  load()
  // A user who returns may want to open the next item immediately. So the home tab only reloads when the phone is idle.
  onReturn(() => runWhenIdle(load))
  // On iOS, the home tab stays open after the login has ended. Messages and menu of the previous user must disappear.
  onSessionEnd(() => {
    unreadCount.value = 0
    feed.reset()
    menu.reset()
    if (page.view.isVisible) load()
  })

  return {
    feed,
    menu,
    unreadCount,
    feedLoadCount,
    load,
    hasPaintedFirstScreen,
    sections,
  }
}
