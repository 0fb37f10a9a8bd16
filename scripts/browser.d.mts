export declare function findChromium(): string | undefined
export declare const launchOptions: { executablePath: string | undefined; args: string[] }
