import { reactive } from 'vue'

/** What the whole app knows of its phone just now. */
export const device = reactive({
  isConnected: true,
  /** Whole percent of an update's download; 0 when none runs. */
  downProgress: 0,
})
