import { computed, ref } from 'vue'
import { getArchivesList, getConsultPersonnelList } from '@/apis/activity'
import { required, type Fields } from '@/apis/http'
import type { ConsulteeRow } from '@/apis/records/archives'
import { PAGE_SIZE } from '@/features/archives/lists'
import { usePaged } from '@/habits'
import { useErrand } from '@/habits/useErrand'

const TABS = {
  archives: {
    caption: '档案总个数(份)',
    async ask(fields: Fields) {
      const found = required(await getArchivesList(fields))
      return { count: found.archivesNumber, rows: found.consultUserInfoList }
    },
  },
  people: {
    caption: '人员总数量(个)',
    async ask(fields: Fields) {
      const found = required(await getConsultPersonnelList(fields))
      return { count: found.consultNumber, rows: found.consultPersonnelInfoList }
    },
  },
}
export type Tab = keyof typeof TABS

/** The people whom a volunteer advises, by their archives or by their addresses. */
export function useConsultees() {
  const tab = ref<Tab>('archives')
  const word = ref('')
  const typed = ref('')
  const total = ref(0)

  const list = usePaged({
    size: PAGE_SIZE,
    key: ({ id }: ConsulteeRow) => id,
    filter: () => ({ tab: tab.value, content: word.value }),
    async load({ page, size, filter, isLatest }) {
      const { count, rows } = await TABS[filter.tab].ask({ content: filter.content, currentPage: page, pageSize: size })
      if (isLatest()) total.value = count ?? 0
      return { rows }
    },
  })

  function show(next: Tab) {
    const clear = next !== tab.value
    if (clear) total.value = 0
    tab.value = next
    word.value = typed.value = ''
    void list.reload({ clear, toTop: true })
  }

  let filing = false
  const visit = useErrand(() => {
    if (filing)
      show('archives') // a new archive mustn't hide behind an old search
    else void list.reload()
    filing = false
  })
  const open = ({ id: userId, name }: ConsulteeRow) =>
    tab.value === 'archives'
      ? visit('pages/profile/fileList/FileList', { userId, name })
      : visit('pages/profile/consultantInfo/ConsultantInfo', { userId })

  function add() {
    filing = true
    void visit('pages/profile/addFile/AddFile')
  }

  return { tab, word, typed, total, list, show, open, add, caption: computed(() => TABS[tab.value].caption) }
}
