import { computed, shallowRef } from 'vue'
import { getArchivesList } from '@/apis/activity'
import { required } from '@/apis/http'
import { CONSULTEE_EXISTS, ENTRY_STATE } from '@/apis/records/archives'
import { useAction, useCover, useHandIn, useLater, useLeaving } from '@/habits'
import { onBackPress } from '@/navigation'
import { showModal, toast } from '@/platform/feedback'
import { goOn } from '@/services/wayOut'
import type { Entry } from './useEntry'

interface Filing {
  /** For whom. */
  id?: number | string
  /** All that the entry holds. */
  content: unknown
}

/** How many entries the volunteer has filed so far, whoever they are about. */
const filed = async () =>
  required(await getArchivesList({ content: '', currentPage: 1, pageSize: 1 })).archivesNumber ?? 0

/** The ways in which an entry leaves its page: submitted, kept as a draft, or given up. */
export function useSending(entry: Entry) {
  const cover = useCover()
  const later = useLater()
  const submitted = shallowRef(false)
  const leaving = shallowRef(false)
  /** The consultee who has the number already. */
  let twin: number | undefined

  const file = useHandIn({
    before: filed,
    async send({ id }: Filing, signal) {
      const uncover = cover('正在提交...')
      try {
        return await entry.save(await entry.uploaded(signal), { enable: ENTRY_STATE.SUBMITTED, id }, signal)
      } finally {
        uncover()
      }
    },
    arrived: async (_, before) => (before === undefined ? undefined : (await filed()) > before),
    done({ id }, saved) {
      if (saved?.state === CONSULTEE_EXISTS) {
        twin = saved.id
        return
      }
      toast(id ? '添加成功' : '新建成功')
      submitted.value = true
      later(1500, goOn)
    },
  })

  const submit = useAction(async () => {
    if (submitted.value || !entry.check()) return
    const content = [entry.held.value, entry.paths()]
    twin = undefined
    await file({ id: entry.consulteeId(), content })
    const texts = '该咨询者已存在，是否在该咨询者档案中新增数据'
    // That id counts for this one resend.
    if (twin && (await showModal({ title: '温馨提示', texts }))) await file({ id: twin, content })
  })

  const keepDraft = useAction(async () => {
    try {
      await entry.saveDraft()
      // Whoever gave up waiting has gone back already.
      if (leaving.value) void goOn()
    } finally {
      leaving.value = false
    }
  })
  const dropDraft = useAction(async () => {
    const texts = '刚才填写的内容也会一起清空'
    if (entry.changed() && !(await showModal({ title: '温馨提示', texts, confirmText: '清空' }))) return
    await entry.dropDraft()
    toast('草稿已清空')
  })

  const busy = computed(() => submit.running.value || keepDraft.running.value || dropDraft.running.value)

  useLeaving({
    loses: () =>
      !submitted.value && (entry.changed() ? '填写的内容不会保留' : entry.hasFiles() && '已选的图片和视频不会保留'),
  })
  // Asked first: what is written may be saved.
  onBackPress(() => {
    if (submitted.value) return false
    leaving.value = entry.changed()
    return leaving.value
  })

  return {
    busy,
    leaving,
    leavingText: computed(() => (entry.hasFiles() ? '是否保存当前信息？不含图片和视频' : '是否保存当前信息')),
    submit,
    keepDraft,
    dropDraft,
    giveUp() {
      leaving.value = false
      void goOn()
    },
  }
}
