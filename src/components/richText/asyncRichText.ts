import { defineAsyncComponent } from 'vue'

/**
 * `RichText`, loaded on first use. For components that rarely show HTML: DOMPurify is larger than the code of most
 * pages.
 */
export const AsyncRichText = defineAsyncComponent(() => import('./RichText.vue'))
