/// <reference types="vite/client" />

interface ImportMetaEnv {
  /** Where the service is, such as https://api.example.com; empty: the host that serves the program. */
  readonly VITE_API_HOST?: string
  readonly VITE_DEV_API_HOST?: string
}
