import { reactive } from 'vue'

/** The present state of the phone, for the whole app to read. */
export const device = reactive({
  isConnected: true,
  /** How much of an app update has been downloaded, in percent; 0 while none is being downloaded. */
  downProgress: 0,
})
