package com.example.quorvia;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
