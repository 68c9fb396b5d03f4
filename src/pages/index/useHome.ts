import { computed, ref } from 'vue'
import { getQuickLinkList, getStudentMainList } from '@/apis/study'
import type { Menu } from '@/components/home/menuLinks'
import { useRecord } from '@/habits'
import { onShow, usePage } from '@/navigation'
import { isIos } from '@/platform/system'
import { launch } from '@/services/launch'
import { keepUnchanged, type HomeFeed } from './feed'

/** As many as a screen holds: they are drawn at once, the others right after them. */
const FIRST = 3

/** What the tab shows. It asks the server anew whenever the tab comes to the front. */
export function useHome() {
  const page = usePage()
  const unread = ref(0), loads = ref(0), whole = ref(false)

  const feed = useRecord(async (): Promise<HomeFeed> => {
    const found = await getStudentMainList<HomeFeed>()
    return { ...found, classifyPojoList: keepUnchanged(found.classifyPojoList ?? [], feed.data.value?.classifyPojoList) }
  }, { now: false })
  const menu = useRecord(() => getQuickLinkList<Menu>(), { now: false })

  async function loadFeed() {
    const found = await feed.reload()
    if (!found) return
    unread.value = found.unreadMessageNumber ?? 0
    page.view.grey = found.grayDisplaySwitch === 1
    loads.value++
    requestAnimationFrame(() => setTimeout(() => { whole.value = true }))
  }
  function load() {
    void loadFeed()
    void menu.reload()
  }
  // The first answers are on their way before the tab is drawn, which its first show needn't repeat.
  let begun = true
  load()
  onShow(() => {
    if (!begun) load()
    begun = false
  })

  return {
    feed, menu, unread, loads, load, headShown: useHeadShown(),
    /** The first screen has been painted, and nothing waits for the rest any more. */
    whole,
    sections: computed(() => feed.data.value?.classifyPojoList?.slice(0, whole.value ? undefined : FIRST) ?? []),
  }
}

/** Banners and menu stay away while an iOS version is under review; undefined until that is known. */
function useHeadShown() {
  const shown = ref<boolean | undefined>(isIos() ? undefined : true)
  if (isIos()) launch.iosHomeConfigVisibilityPromise.then((visible) => { shown.value = visible }, () => { shown.value = true })
  return shown
}
