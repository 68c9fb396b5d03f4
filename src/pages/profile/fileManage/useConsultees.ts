import { computed, ref } from 'vue'
import { getArchivesList, getConsultPersonnelList } from '@/apis/archives'
import { requireData, type Fields } from '@/apis/http'
import type { ConsulteeRow } from '@/apis/records/archives'
import { PAGE_SIZE } from '@/features/archives/lists'
import { usePagedList } from '@/composables'
import { useRefreshOnReturn } from '@/composables/useRefreshOnReturn'

export type ConsulteeTab = keyof typeof TABS

const TABS = {
  archives: {
    /** The text below the total. */
    caption: '档案总个数(份)',
    async load(fields: Fields) {
      const response = requireData(await getArchivesList(fields))
      return { total: response.archivesNumber, rows: response.consultUserInfoList }
    },
  },
  people: {
    caption: '人员总数量(个)',
    async load(fields: Fields) {
      const response = requireData(await getConsultPersonnelList(fields))
      return { total: response.consultNumber, rows: response.consultPersonnelInfoList }
    },
  },
}

/**
 * The consultees: people whom the user advises as a volunteer. On the first tab they are listed with their archives,
 * and on the second tab with their personal data.
 */
export function useConsultees() {
  const tab = ref<ConsulteeTab>('archives')
  /** The text in the search field. It becomes the `submittedSearch` when the user starts the search. */
  const searchText = ref('')
  const submittedSearch = ref('')
  const total = ref(0)

  const consultees = usePagedList({
    size: PAGE_SIZE,
    getKey: ({ id }: ConsulteeRow) => id,
    getFilter: () => ({ tab: tab.value, content: submittedSearch.value }),
    async load({ page, size, filter, isLatest }) {
      const fields = { content: filter.content, currentPage: page, pageSize: size }
      const response = await TABS[filter.tab].load(fields)
      // An earlier request may finish after a later one.
      if (isLatest()) total.value = response.total ?? 0
      return { rows: response.rows }
    },
  })

  /** Loads the consultees for a new `submittedSearch`. */
  const search = () => consultees.reload({ scrollToTop: true })

  /** Selects a tab, and clears the search. */
  function showTab(newTab: ConsulteeTab) {
    const hasTabChanged = newTab !== tab.value
    if (hasTabChanged) total.value = 0 // The old total would stand above the caption of the new tab.
    tab.value = newTab
    submittedSearch.value = ''
    searchText.value = ''
    void consultees.reload({ clear: hasTabChanged, scrollToTop: true })
  }

  /** Whether the page that the user returns from is the one for a new archive, as opposed to that of a consultee. */
  let isAddingArchive = false
  const openAndRefresh = useRefreshOnReturn(() => {
    // With the earlier tab and search, the new archive might not be in the list.
    if (isAddingArchive) showTab('archives')
    else void consultees.reload()
    isAddingArchive = false
  })

  function openConsultee({ id, name }: ConsulteeRow) {
    // Despite its name, `userId` is the id of the consultee.
    if (tab.value === 'archives') void openAndRefresh('pages/profile/fileList/FileList', { userId: id, name })
    else void openAndRefresh('pages/profile/consultantInfo/ConsultantInfo', { userId: id })
  }

  function addArchive() {
    isAddingArchive = true
    void openAndRefresh('pages/profile/addFile/AddFile')
  }

  const caption = computed(() => TABS[tab.value].caption)
  return { tab, searchText, submittedSearch, total, caption, consultees, search, showTab, openConsultee, addArchive }
}
