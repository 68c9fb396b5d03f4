import { reactive } from 'vue'

/** The picture over the first page; the start-up shows it and closes it. */
export const splashScreen = reactive({ shown: false })
