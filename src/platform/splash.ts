import { reactive } from 'vue'

/** The picture that covers the first page while the app starts. The start-up code shows and hides it. */
export const splashScreen = reactive({ isShown: false })
