/** What the gallery shows of the chat. */
export { default as LongChat } from './messages/long-chat.vue'
