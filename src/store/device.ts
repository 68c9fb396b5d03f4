import { reactive } from 'vue'

/** The phone's connection, and the progress of an app update. The whole app can read them. */
export const device = reactive({
  /** Whether the phone has a network connection. */
  isConnected: true,
  /** How much of an app update has been downloaded, in percent; 0 while none is being downloaded. */
  downProgress: 0,
})
